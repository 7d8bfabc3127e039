/** The models that can answer for the assistant, as the service's admin page lists them. */

type Model = readonly [value: string, label: string, short: string];

/** What it is good for stands behind the dash. */
const model = (value: string, label: string): Model => [value, label, label.split(' — ')[0] ?? ''];

export const TIKTOK_AI_MODEL_GROUPS = [
  {
    label: 'OpenAI',
    options: [
      model('gpt-4o-mini', 'GPT-4o mini — rẻ nhất, nhanh'),
      model('gpt-4.1-nano', 'GPT-4.1 nano — siêu rẻ, đơn giản'),
      model('gpt-4.1-mini', 'GPT-4.1 mini — cân bằng giá/chất lượng'),
      model('gpt-4.1', 'GPT-4.1 — chất lượng cao'),
      model('gpt-4o', 'GPT-4o — chất lượng cao (giá cũ)'),
      model('gpt-5.6-luna', 'GPT-5.6 Luna — mới, tiết kiệm'),
      model('gpt-5.6-terra', 'GPT-5.6 Terra — mới, cân bằng'),
      model('gpt-5.6-sol', 'GPT-5.6 Sol — mới, mạnh nhất, đắt nhất'),
    ],
  },
  {
    label: 'Google Gemini',
    options: [
      model('gemini-3.5-flash-lite', 'Gemini 3.5 Flash-Lite — tiết kiệm'),
      model('gemini-3.8-flash', 'Gemini 3.8 Flash — chất lượng cao'),
    ],
  },
] as const;

/** The model with who makes it. One that is not listed shows as it is stored: the web may know more. */
export function getTikTokAiModelLabel(value: string): string {
  const wanted = value.trim();
  if (!wanted) return 'Mặc định (GPT-4o mini — OpenAI)';
  const labels = TIKTOK_AI_MODEL_GROUPS.flatMap(({ label: maker, options }) =>
    options.filter(([id]) => id === wanted).map(([, label]) => `${label} (${maker})`),
  );
  return labels[0] ?? wanted;
}
