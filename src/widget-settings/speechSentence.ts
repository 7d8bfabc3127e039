const SAMPLE: Readonly<Record<string, string>> = {
  name: 'Khán Giả VIP',
  amount: '50.000đ',
  message: 'Chúc Idol buổi live bùng nổ mắt xem nhé!',
};

/** What the voice says for a sample donation. */
export function previewSpeechSentence(template: string): string {
  return template.replace(/\{(name|amount|message)\}/gi, (_, place: string) => {
    return SAMPLE[place.toLowerCase()] ?? '';
  });
}
