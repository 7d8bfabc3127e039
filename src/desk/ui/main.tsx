/*
 * Starts the page: prepares the pictographs, then renders AppRoot, or nothing without its element.
 */
import { render } from 'preact';
import '../../interface/ui/base.css';
import { drawPlainPictographs } from '../../interface/ui/pictographs.ts';
import { AppRoot } from './AppRoot.tsx';

drawPlainPictographs();
const root = document.getElementById('app');
if (root) render(<AppRoot />, root);
