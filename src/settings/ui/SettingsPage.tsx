import type { ComponentChildren } from 'preact';
import { Page, PageHeader, Stack } from '../../interface/ui/kit/index.ts';
import { sections } from '../../interface/ui/navigation.ts';
import { AppearanceCard } from './AppearanceCard.tsx';
import { StartupCard } from './StartupCard.tsx';
import { SupportCard } from './SupportCard.tsx';

/** The desk's own settings and its maintenance. The updater's card comes from its room. */
export function SettingsPage({ updates }: { readonly updates: ComponentChildren }) {
  return (
    <Page form id="page-settings">
      <PageHeader title={sections.settings.label} />
      <Stack>
        {updates}
        <StartupCard />
        <AppearanceCard />
        <SupportCard />
      </Stack>
    </Page>
  );
}
