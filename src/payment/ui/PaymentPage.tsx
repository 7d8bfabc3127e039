/*
 * Shows the channel's webhook address with a copy button and, below it, the service's admin page
 * in a frame. The tenant slug from the store goes into both addresses. The tabs hold no settings
 * of their own: choosing one changes only the `cardQuery` in the message handed to the frame.
 */
import { useState } from 'preact/hooks';
import { BUILD } from '../../desk/buildSettings.ts';
import { copyToClipboard } from '../../interface/ui/clipboard.ts';
import { desk } from '../../interface/ui/desk.ts';
import { Button, Card, Page, PageHeader, SettingRow, Tabs } from '../../interface/ui/kit/index.ts';
import { sections } from '../../interface/ui/navigation.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { ServiceFrame } from '../../interface/ui/ServiceFrame.tsx';
import { useStore } from '../../interface/ui/store.ts';
import { adminPageUrl } from '../../widgets/adminPage.ts';
import { PAYMENT_TABS } from '../tabs.ts';
import styles from './PaymentPage.module.css';

/**
 * When copying fails, the address itself goes into the notice, so the user can still take it from
 * there by hand.
 */
async function copyWebhook(address: string) {
  if (await copyToClipboard(address)) {
    showNotice('📋 Đã sao chép đường dẫn SePay Webhook vào bộ nhớ tạm!', 'success');
  } else {
    showNotice(`📋 Đường dẫn Webhook: ${address}`, 'warning');
  }
}

function Webhook({ address }: { readonly address: string }) {
  return (
    <SettingRow label="🔗 Đường dẫn SePay Webhook của kênh bạn:">
      <div class={styles.webhook}>
        <code id="paymentWebhookUrl">{address}</code>
        <Button id="btnCopyWebhookUrl" onClick={() => copyWebhook(address)}>
          📋 Sao chép Webhook
        </Button>
      </div>
    </SettingRow>
  );
}

/**
 * Built once for the module, as the tabs do not depend on the slug or the selection.
 */
const TABS = PAYMENT_TABS.map((tab) => ({ ...tab, button: { 'data-payment-tab': tab.id } }));

/** How donations come in by bank transfer. All of it is set up on the service's admin page. */
export function PaymentPage() {
  const slug = useStore(() => desk.get().tenantSlug);
  const [tab, setTab] = useState<(typeof PAYMENT_TABS)[number]['id']>('bank');
  // The selected id comes from this same list, so a query is found; `?.` only satisfies the type
  // of `find`.
  const cardQuery = PAYMENT_TABS.find(({ id }) => id === tab)?.cardQuery;
  const src = adminPageUrl(slug);

  // The frame's key is its address: another address mounts a new frame, while a change of tab
  // keeps the mounted one and only alters `message`.
  return (
    <Page form id="page-payment" class={styles.page}>
      <PageHeader title={sections.payment.label} />
      <Card
        class={styles.card}
        title="💳 Kết nối Ngân hàng, QR Donate & SePay Webhook"
        note="Tự động nhận thông báo chuyển khoản"
      >
        <Webhook address={`${BUILD.serviceBase}/${slug}/webhook`} />
        <Tabs label="Cài đặt thanh toán" choices={TABS} selected={tab} onSelect={setTab}>
          <ServiceFrame
            key={src}
            id="paymentAdminFrame"
            title="Cài đặt Thanh toán & Ngân hàng"
            src={src}
            message={{
              type: 'qv-desktop-navigate',
              routeKey: 'nav:payment',
              cardQuery,
              singlePanel: true,
              fullWorkspace: false,
            }}
          />
        </Tabs>
      </Card>
    </Page>
  );
}
