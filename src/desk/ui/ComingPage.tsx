import { openFeatureDrawer } from '../../interface/ui/dialogs.ts';
import { Button, Page } from '../../interface/ui/kit/index.ts';
import { sections } from '../../interface/ui/navigation.ts';
import type { AdminDrawer, PageId } from '../../interface/ui/view.ts';
import styles from './ComingPage.module.css';

interface ComingProps {
  readonly icon: string;
  readonly title: string;
  /** What will be here. */
  readonly what: string;
  /** Where the service's admin page offers it meanwhile. */
  readonly meanwhile?: Partial<AdminDrawer>;
}

/** Says what a place of the desk will hold, and where to do it until then. */
function Coming({ icon, title, what, meanwhile }: ComingProps) {
  return (
    <div class={styles.coming}>
      <span aria-hidden="true">{icon}</span>
      <h1>{title}</h1>
      <p>{what}.</p>
      <p class={styles.note}>
        Mục này sẽ có trong một bản cập nhật tới.
        {meanwhile && ' Trong lúc chờ, bạn làm được việc này trên trang quản trị web.'}
      </p>
      {meanwhile && (
        <Button look="primary" onClick={() => openFeatureDrawer(meanwhile)}>
          🎛️ Mở trang quản trị web
        </Button>
      )}
    </div>
  );
}

/** The page of a section whose room has not moved in yet. */
export function comingPage(id: PageId, meanwhile?: Partial<AdminDrawer>) {
  const section = sections[id];
  return function ComingPage() {
    return (
      <Page id={`page-${id}`} class={styles.page}>
        <Coming
          icon={section.icon}
          title={section.label}
          what={section.insideSummary}
          {...(meanwhile && { meanwhile: { title: section.label, ...meanwhile } })}
        />
      </Page>
    );
  };
}
