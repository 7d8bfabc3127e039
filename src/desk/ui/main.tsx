import { render } from 'preact';
import '../../interface/ui/base.css';
import { AppRoot } from './AppRoot.tsx';

const root = document.getElementById('app');
if (root) render(<AppRoot />, root);
