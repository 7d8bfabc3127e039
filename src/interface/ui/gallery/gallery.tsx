/**
 * Every piece of the kit on one page, in both themes side by side. For development: `npx vite`, then
 * /src/interface/ui/gallery/. No build contains it.
 */
import { render } from 'preact';
import '../base.css';
import { drawPlainPictographs } from '../pictographs.ts';
import { Pieces } from './Pieces.tsx';

drawPlainPictographs();
const root = document.getElementById('app');
const theme = new URLSearchParams(location.search).get('theme');

if (root && theme) {
  document.documentElement.dataset.theme = theme;
  render(<Pieces />, root);
} else if (root) {
  const frame = { width: '50%', height: '100%', display: 'inline-block' };
  render(
    <>
      <iframe title="Tối" src="?theme=dark" style={frame} />
      <iframe title="Sáng" src="?theme=light" style={frame} />
    </>,
    root,
  );
}
