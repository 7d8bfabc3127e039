import { render } from 'preact';
import { BUILD } from '../buildSettings.ts';

const root = document.getElementById('app');
if (root) render(<h1>{BUILD.appName}</h1>, root);
