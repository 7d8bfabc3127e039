import { IconButton } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { setTheme, theme } from '../../interface/ui/theme.ts';

/** Changes between light and dark. What the system chose becomes the user's own choice. */
export function ThemeButton({ id }: { readonly id?: string }) {
  const light = useStore(() => theme.get().light);
  return (
    <IconButton
      id={id}
      label={light ? 'Tối' : 'Sáng'}
      title="Chuyển đổi chế độ Sáng / Tối"
      onClick={() => setTheme(light ? 'dark' : 'light')}
    >
      {light ? '🌙' : '☀️'}
    </IconButton>
  );
}
