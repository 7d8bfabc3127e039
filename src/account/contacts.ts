import { BUILD } from '../desk/buildSettings.ts';
import { type Fields, fieldsOf, textOf } from '../lib/read.ts';

/** What the service says about its support. */
export interface SupportContacts {
  readonly noticeTitle: string;
  readonly noticeText: string;
  readonly contactUrl: string;
  /** By the channel's key; a channel without a value is not shown. */
  readonly floatingHelpContacts: Readonly<Record<string, string>>;
}

/** Shown until the service has named its own. */
export const SUPPORT_CONTACTS: SupportContacts = {
  noticeTitle: 'Livestream trên điện thoại hoặc cần hỗ trợ cài đặt LIVE Studio?',
  noticeText:
    'Liên hệ trực tiếp Admin qua Zalo hoặc TikTok bên dưới để được hướng dẫn cấu hình 1-1.',
  contactUrl: BUILD.supportLinks.tiktok,
  floatingHelpContacts: { ...BUILD.supportLinks },
};

interface ContactChannel {
  readonly key: string;
  readonly icon: string;
  /** In a word. */
  readonly name: string;
  readonly title: string;
  readonly desc: string;
  readonly badge: string;
  /** Where its values lead, when that is no web page. */
  readonly link?: (value: string) => string;
}

function callTo(number: string): string {
  return `tel:${number.replace(/[^\d+]/g, '')}`;
}

/** Where a contact leads that is written as people do: "zalo.me/lan", "0900 000 000". */
export function contactLink(value: string): string {
  if (/^[a-z][a-z\d+-]*:/i.test(value)) return value;
  return /^\+?[\d\s().-]{6,}$/.test(value) ? callTo(value) : `https://${value}`;
}

const CONTACT_CHANNELS: readonly ContactChannel[] = [
  {
    key: 'zalo',
    icon: '💬',
    name: 'Zalo',
    title: 'Zalo Hỗ Trợ Nhanh',
    desc: 'Nhắn tin trực tiếp Zalo để được hỗ trợ cài đặt',
    badge: 'Phản hồi nhanh',
  },
  {
    key: 'tiktok',
    icon: '🎵',
    name: 'TikTok',
    title: 'TikTok Admin',
    desc: 'Kênh TikTok chính thức của Admin Quorvela',
    badge: 'Kênh chính thức',
  },
  {
    key: 'facebook',
    icon: '📘',
    name: 'Facebook',
    title: 'Facebook / Fanpage',
    desc: 'Nhắn tin qua Messenger hoặc Fanpage hỗ trợ',
    badge: 'Facebook',
  },
  {
    key: 'telegram',
    icon: '✈️',
    name: 'Telegram',
    title: 'Telegram Hỗ Trợ',
    desc: 'Liên hệ qua Telegram',
    badge: 'Telegram',
  },
  {
    key: 'discord',
    icon: '🎮',
    name: 'Discord',
    title: 'Cộng Đồng Discord',
    desc: 'Tham gia máy chủ Discord hỗ trợ Streamer',
    badge: 'Discord',
  },
  {
    key: 'hotline',
    icon: '☎️',
    name: 'Hotline',
    title: 'Hotline Hỗ Trợ',
    desc: 'Gọi điện trực tiếp khi cần xử lý gấp',
    badge: 'Điện thoại',
    link: callTo,
  },
  {
    key: 'email',
    icon: '✉️',
    name: 'Email',
    title: 'Email Hỗ Trợ',
    desc: 'Gửi yêu cầu hỗ trợ qua thư điện tử',
    badge: 'Email',
    link: (value) => `mailto:${value}`,
  },
];

const ADMIN: ContactChannel = {
  key: 'admin_direct',
  icon: '🛎️',
  name: 'Admin',
  title: 'Liên hệ Admin trực tiếp',
  desc: 'Kênh hỗ trợ chính thức của Admin Quorvela',
  badge: 'Admin',
};

/** Lays what the service names over the built-in contacts. */
export function readContacts(landing: Fields): SupportContacts {
  const named = Object.entries(fieldsOf(landing.floatingHelpContacts))
    .map(([key, value]) => [key, textOf(value).trim()])
    .filter(([, value]) => value);
  return {
    noticeTitle: textOf(landing.noticeTitle) || SUPPORT_CONTACTS.noticeTitle,
    noticeText: textOf(landing.noticeText) || SUPPORT_CONTACTS.noticeText,
    contactUrl: textOf(landing.contactUrl) || SUPPORT_CONTACTS.contactUrl,
    floatingHelpContacts: {
      ...SUPPORT_CONTACTS.floatingHelpContacts,
      ...Object.fromEntries(named),
    },
  };
}

/** One way to reach the support. */
export interface Contact extends Omit<ContactChannel, 'link'> {
  readonly value: string;
  readonly href: string;
  /** The value as people read it. */
  readonly display: string;
}

function contactOf({ link = contactLink, ...channel }: ContactChannel, value: string): Contact {
  return { ...channel, value, href: link(value), display: value.replace(/^https?:\/\//i, '') };
}

/** Every way that has a value. The administrator's own link comes last unless it is among them. */
export function listContacts(contacts: SupportContacts): readonly Contact[] {
  const { floatingHelpContacts, contactUrl } = contacts;
  const shown = CONTACT_CHANNELS.flatMap((channel) => {
    const value = floatingHelpContacts[channel.key]?.trim();
    return value ? contactOf(channel, value) : [];
  });
  const isShown = shown.some(({ value }) => value.toLowerCase() === contactUrl.toLowerCase());
  return contactUrl && !isShown ? [...shown, contactOf(ADMIN, contactUrl)] : shown;
}
