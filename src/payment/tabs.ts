/**
 * Holds the payment page's tabs; the chosen one's `cardQuery` goes to the embedded admin page.
 */
export interface PaymentTab {
  readonly id: string;
  readonly label: string;
  /** The text by which the service's admin page finds the card. */
  readonly cardQuery: string;
}

/**
 * `as const` keeps the ids literal, so the page's selected tab can only be one of these.
 */
export const PAYMENT_TABS = [
  { id: 'bank', label: '🏦 Ngân hàng / QR', cardQuery: 'ngân hàng / qr' },
  { id: 'sepay', label: '🔗 SePay Webhook', cardQuery: 'sepay webhook' },
  { id: 'static-qr', label: '📲 QR cố định', cardQuery: 'qr cố định' },
  { id: 'silent-bank', label: '🤫 Âm Thầm Banking', cardQuery: 'âm thầm banking' },
  { id: 'hotkey', label: '🔑 Phím tắt đọc Donate', cardQuery: 'phím tắt đọc donate' },
] as const satisfies readonly PaymentTab[];
