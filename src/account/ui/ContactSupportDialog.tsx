/*
 * Shows the support contacts in a dialog and lets the user copy or open each one. The contacts
 * live in a slice at module level that begins with the built-in list, so what one opening has
 * loaded is there at once for the next. Opening the dialog starts a request to the service, and a
 * successful answer replaces the slice and redraws whatever reads it. The tick on a copied contact
 * is state of the list alone and is gone once the dialog closes.
 */
import { useEffect, useState } from 'preact/hooks';
import { copyToClipboard } from '../../interface/ui/clipboard.ts';
import { closeDialog } from '../../interface/ui/dialogs.ts';
import { openExternalLink, openRegisterPage } from '../../interface/ui/external.ts';
import { Button, Dialog, Notice } from '../../interface/ui/kit/index.ts';
import { serviceApi } from '../../interface/ui/request.ts';
import { createSlice, useStore } from '../../interface/ui/store.ts';
import {
  type Contact,
  contactLink,
  listContacts,
  readContacts,
  SUPPORT_CONTACTS,
} from '../contacts.ts';
import styles from './ContactSupportDialog.module.css';

const close = () => closeDialog('contact');

/** As the service named them last, whoever is signed in. */
const known = createSlice(SUPPORT_CONTACTS, (state) => state);

/** Reads the service's contacts anew. Until then, and without an answer, the last known ones show. */
function useContacts() {
  // The empty dependency list ties one request to each mount. Closing the dialog aborts a request
  // still under way through its signal.
  useEffect(() => {
    const closed = new AbortController();
    // An answer without success leaves the slice alone, and the second handler swallows a
    // rejection, so a failed request neither empties the list nor surfaces as an unhandled
    // rejection.
    serviceApi('/api/landing', undefined, closed.signal).then(
      (landing) => landing.success && known.set(readContacts({ ...landing })),
      () => undefined,
    );
    return () => closed.abort();
  }, []);
  return useStore(known.get);
}

interface ContactCardProps {
  readonly contact: Contact;
  readonly copied: boolean;
  onCopy(): void;
}

function ContactCard({ contact, copied, onCopy }: ContactCardProps) {
  const { key, icon, name, title, badge, desc, display, href } = contact;
  return (
    <li class={styles.contact}>
      <span class={styles.icon} aria-hidden="true">
        {icon}
      </span>
      <div>
        <h3>
          {title} <small>{badge}</small>
        </h3>
        <p>{desc}</p>
        <p class={styles.address}>{display}</p>
      </div>
      <Button look="quiet" title="Sao chép địa chỉ liên hệ" onClick={onCopy}>
        {copied ? '✓ Đã chép' : '📋 Sao chép'}
      </Button>
      <Button data-contact-channel={key} onClick={() => openExternalLink(href)}>
        Mở {name} ↗
      </Button>
    </li>
  );
}

const COPIED_MS = 2_200;

function ContactList({ contacts }: { readonly contacts: readonly Contact[] }) {
  // Holds the key of one contact at most, so copying a second one moves the tick off the first.
  const [copied, setCopied] = useState('');
  // Each change of key cancels the timer before it: copy A, then B after 1,500 ms, and B still
  // keeps its tick for the full 2,200 ms. Copying A twice does not change the state, so the tick
  // ends 2,200 ms after the first copy.
  useEffect(() => {
    const end = setTimeout(() => setCopied(''), COPIED_MS);
    return () => clearTimeout(end);
  }, [copied]);

  return (
    <ul class={styles.list}>
      {contacts.map((contact) => (
        <ContactCard
          key={contact.key}
          contact={contact}
          copied={copied === contact.key}
          onCopy={async () => {
            // The tick waits for the clipboard's result, so a copy that reports failure shows
            // none.
            if (await copyToClipboard(contact.value)) setCopied(contact.key);
          }}
        />
      ))}
    </ul>
  );
}

/** How to reach the support, signed in or not. */
export function ContactSupportDialog() {
  const contacts = useContacts();
  const { noticeTitle, noticeText, contactUrl } = contacts;
  return (
    <Dialog
      id="contactModal"
      title="💬 Liên Hệ Hỗ Trợ & Admin Quorvela"
      width={620}
      onClose={close}
      closeId="closeContactModalBtn"
      footer={
        <>
          <Button
            id="contactModalRegisterBtn"
            look="quiet"
            onClick={() => {
              close();
              openRegisterPage();
            }}
          >
            ✨ Đăng ký tài khoản mới trên Web ↗
          </Button>
          <Button onClick={close}>Đóng</Button>
        </>
      }
    >
      {(noticeTitle || noticeText) && (
        <Notice class={styles.notice}>
          <div>
            <b>📢 {noticeTitle}</b>
            <p>{noticeText}</p>
          </div>
          {contactUrl && (
            <Button onClick={() => openExternalLink(contactLink(contactUrl))}>
              Liên hệ Admin ↗
            </Button>
          )}
        </Notice>
      )}
      <ContactList contacts={listContacts(contacts)} />
    </Dialog>
  );
}
