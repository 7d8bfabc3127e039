/*
 * Lets the user pick a file that the account already has on the service. The list is fetched at
 * the click, not when the component appears, and `items` doubles as the open state: undefined
 * shows the button, an array shows the select, even when it is empty. Choosing or closing sets it
 * back to undefined, so the next opening reads the library again.
 */
import { useState } from 'preact/hooks';
import { tenantPathPrefix } from '../../interface/ui/desk.ts';
import { Button, Row, Select } from '../../interface/ui/kit/index.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { requestJson } from '../../interface/ui/request.ts';
import { forAccount } from '../../interface/ui/store.ts';
import { messageOf } from '../../lib/failure.ts';
import { choiceOr, firstText } from '../../lib/otherwise.ts';
import { fieldsOf, listOf, textOf } from '../../lib/read.ts';

interface LibraryItem {
  readonly url: string;
  readonly kind: 'image' | 'video' | '';
  readonly name: string;
}

async function readLibrary(): Promise<readonly LibraryItem[] | undefined> {
  const answer = await forAccount(requestJson(`${tenantPathPrefix()}/api/media`));
  // A missing answer is passed on as undefined, which leaves the button in place. Entries without
  // an address or with an empty kind are dropped, so each option has a value of its own to be
  // found by.
  return (
    answer &&
    listOf(answer.data)
      .map(fieldsOf)
      .map(({ url, kind, name, filename }) => ({
        url: textOf(url),
        kind: choiceOr(kind, ['image', 'video', ''], ''),
        name: firstText(name, filename),
      }))
      .filter(({ url, kind }) => url && kind)
  );
}

interface MediaLibraryProps {
  onChoose(item: LibraryItem): void;
}

/** The pictures and videos that the account has on the service. */
export function MediaLibrary({ onChoose }: MediaLibraryProps) {
  const [items, setItems] = useState<readonly LibraryItem[]>();
  const [loading, setLoading] = useState(false);

  async function load() {
    setLoading(true);
    try {
      setItems(await readLibrary());
    } catch (failure) {
      showNotice(messageOf(failure), 'error');
    }
    // Reached after a failure too, since the catch only shows a notice; otherwise the button would
    // stay disabled.
    setLoading(false);
  }

  function choose(url: string) {
    // The title option has the value '', which no item's address equals, so picking it changes
    // nothing. If two items share an address, the first is taken.
    const item = items?.find((one) => one.url === url);
    if (!item) return;
    onChoose(item);
    setItems(undefined);
  }

  if (!items) {
    return (
      <Button look="quiet" disabled={loading} onClick={load}>
        {loading ? '⏳ Đang tải...' : '📚 Chọn trong thư viện'}
      </Button>
    );
  }
  const title =
    items.length > 0
      ? `— Chọn từ ${items.length} ảnh/video trong Thư viện —`
      : '— Chưa có ảnh/video trong Thư viện —';
  return (
    <Row>
      <Select<string>
        title={title}
        options={[
          ['', title],
          ...items.map(
            ({ url, kind, name }, index) =>
              [url, `${name || `Media #${index + 1}`} (${kind})`] as const,
          ),
        ]}
        value=""
        onChange={choose}
      />
      <Button look="quiet" onClick={() => setItems(undefined)}>
        Đóng
      </Button>
    </Row>
  );
}
