import { type Fields, fieldsOf, listOf, numberOf, textOf } from '../lib/read.ts';
import { firstPositiveLevel, nonNegativeInteger } from './message.ts';

const GIFTER = 8;
const TEAM = 10;
const WITH_GUARDIAN_ICON = 16;

const GUARDIAN_LABEL = /(?<![a-z])guardian(?![a-z])|hộ\s*vệ/iu;
const GUARDIAN_ICON = /(?:^|\/)guardian-badge-icon-\d+\.png(?:[~?#]|$)/i;

export function badgesOf(user: Fields): readonly Fields[] {
  return [...listOf(user.badges), ...listOf(user.badgeList)].map(fieldsOf);
}

export function gifterBadgeLevel(badges: readonly Fields[]): number {
  const levels = badges
    .filter((badge) => scene(badge) === GIFTER)
    .map((badge) =>
      firstPositiveLevel(
        fieldsOf(badge.privilegeLogExtra).level,
        fieldsOf(badge.combine).str,
        fieldsOf(badge.str).str,
      ),
    );
  return levels.find((level) => level > 0) ?? 0;
}

export function teamBadgeLevel(badges: readonly Fields[]): number {
  const levels = badges
    .filter((badge) => scene(badge) === TEAM)
    .map((badge) => nonNegativeInteger(fieldsOf(badge.privilegeLogExtra).level, 1_000));
  return levels.find((level) => level > 0) ?? 0;
}

export function hasGuardianBadge(badges: readonly Fields[]): boolean {
  return badges.some(
    (badge) =>
      labels(badge).some((label) => GUARDIAN_LABEL.test(textOf(label).normalize('NFC'))) ||
      (scene(badge) === WITH_GUARDIAN_ICON &&
        iconPaths(badge).some((path) => GUARDIAN_ICON.test(textOf(path)))),
  );
}

function scene(badge: Fields): number {
  return numberOf(badge.sceneType ?? badge.badgeSceneType);
}

function labels(badge: Fields): readonly unknown[] {
  const text = fieldsOf(badge.text);
  const combined = fieldsOf(fieldsOf(badge.combine).text);
  return [
    fieldsOf(badge.str).str,
    text.key,
    text.defaultPattern,
    combined.key,
    combined.defaultPattern,
    badge.name,
    badge.type,
    ...listOf(text.pieces),
    ...listOf(badge.badges).flatMap((inner) => [fieldsOf(inner).name, fieldsOf(inner).type]),
  ];
}

function iconPaths(badge: Fields): readonly unknown[] {
  const image = fieldsOf(badge.image);
  const icon = fieldsOf(fieldsOf(badge.combine).icon ?? badge.icon ?? image.image ?? image);
  return [icon.uri, icon.url, ...listOf(icon.urlList)];
}
