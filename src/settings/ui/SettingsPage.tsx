import type { ComponentChildren } from 'preact';
import { Columns, Page, Stack } from '../../interface/ui/kit/index.ts';
import { AppearanceCard } from './AppearanceCard.tsx';
import { StartupCard } from './StartupCard.tsx';
import { SupportCard } from './SupportCard.tsx';

/** The desk's own settings and its maintenance. The updater's card comes from its room. */
export function SettingsPage({ updates }: { readonly updates: ComponentChildren }) {
  return (
    <Page id="page-settings">
      <Columns>
        <Stack>
          {updates}
          <StartupCard />
        </Stack>
        <Stack>
          <AppearanceCard />
          <SupportCard />
        </Stack>
      </Columns>
    </Page>
  );
}
