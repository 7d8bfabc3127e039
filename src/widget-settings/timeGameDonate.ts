/** How donations turn the clock of the time game: the rules that the streamer sets and the rates that viewers pick. */
import { fieldsOf, finiteNumberOf, textOf } from '../lib/read.ts';
import { Refusal } from '../lib/refusal.ts';

export const MAX_RULES = 50;
export const MAX_VND = 1_000_000_000;
/** 365 days. */
export const MAX_SECONDS = 31_536_000;

export type TimeDirection = 'add' | 'subtract';

/** What an amount buys; each amount stands once. */
export interface ViewerDonateRate {
  /** In VND. */
  readonly amount: number;
  /** As "1:30:00". */
  readonly time: string;
}

export interface DonateTimeRule extends ViewerDonateRate {
  readonly direction: TimeDirection;
}

/** The seconds of a time like "1:30:00"; 0 when it is none, or longer than a year. */
export function parseTime(value: unknown): number {
  const match = /^(\d{1,5}):([0-5]\d):([0-5]\d)$/.exec(textOf(value).trim());
  const [hours = 0, minutes = 0, seconds = 0] = (match ?? []).slice(1).map(Number);
  const time = hours * 3600 + minutes * 60 + seconds;
  return time <= MAX_SECONDS ? time : 0;
}

/** The streamer's rules, checked. Fails with what is wrong with the first that can't hold. */
export function normalizeRules(rules: unknown = []): readonly DonateTimeRule[] {
  const readRate = rateReader('Luật Donate', 'donateTimeRules', {
    amount: 'số tiền phải từ 1 đến 1.000.000.000 VNĐ, không có phần lẻ.',
    taken: 'số tiền bị trùng với luật phía trên.',
    time: 'nhập thời gian HH:MM:SS lớn hơn 0, tối đa 8.760 giờ.',
  });
  return limitedList(rules, 'Tối đa 50 luật Donate cho Time Game.').map((entry, index) => {
    const { amount, time } = readRate(entry, index);
    const { direction } = fieldsOf(entry);
    if (!isDirection(direction)) {
      throw new Refusal(400, `Luật Donate ${index + 1}: chọn cộng hoặc trừ thời gian.`);
    }
    return { amount, direction, time };
  });
}

/** What viewers may buy, checked in the same way. */
export function normalizeViewerRates(rates: unknown = []): readonly ViewerDonateRate[] {
  const readRate = rateReader('Mức người xem', 'donateViewerRates', {
    amount: 'số tiền không hợp lệ.',
    taken: 'số tiền bị trùng.',
    time: 'thời gian HH:MM:SS không hợp lệ.',
  });
  return limitedList(rates, 'Tối đa 50 mức Donate cho người xem.').map(readRate);
}

/** What a viewer has picked on the donation page; null when the streamer lets nobody pick it. */
export function resolveViewerChoice(settings: unknown, choice: unknown): DonateTimeRule | null {
  const { donateTimeControl, donateTimeEnabled, donateViewerRates } = fieldsOf(settings);
  const { direction, rateAmount } = fieldsOf(choice);
  const mayPick = donateTimeControl === 'viewer' && donateTimeEnabled === true;
  if (!mayPick || !isDirection(direction)) return null;

  const picked = finiteNumberOf(rateAmount);
  const rate = normalizeViewerRates(donateViewerRates ?? []).find(
    ({ amount }) => amount === picked,
  );
  return rate ? { amount: rate.amount, direction, time: rate.time } : null;
}

function isDirection(value: unknown): value is TimeDirection {
  return value === 'add' || value === 'subtract';
}

function limitedList(value: unknown, sentence: string): readonly unknown[] {
  if (!Array.isArray(value) || value.length > MAX_RULES) throw new Refusal(400, sentence);
  return value;
}

/** Reads one entry after the other: an amount that was there before is refused. */
function rateReader(
  name: string,
  key: string,
  faults: Readonly<Record<'amount' | 'taken' | 'time', string>>,
) {
  const taken = new Set<number>();
  return (entry: unknown, index: number): ViewerDonateRate => {
    const refuse = (fault: keyof typeof faults) =>
      new Refusal(400, `${name} ${index + 1}: ${faults[fault]}`, {
        fields: { at: `${key}.${index}.${fault === 'taken' ? 'amount' : fault}` },
      });
    const fields = fieldsOf(entry);
    const amount = finiteNumberOf(fields.amount) ?? 0;
    const time = textOf(fields.time).trim();
    if (!Number.isInteger(amount) || amount < 1 || amount > MAX_VND) throw refuse('amount');
    if (taken.has(amount)) throw refuse('taken');
    if (parseTime(time) === 0) throw refuse('time');
    taken.add(amount);
    return { amount, time };
  };
}
