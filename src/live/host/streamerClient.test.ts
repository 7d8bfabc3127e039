import { expect, test, vi } from 'vitest';
import { createStreamerClient } from './streamerClient.ts';

test('a paired machine delivers with its session alone, and learns why it is refused', async () => {
  const fetchImpl = vi.fn(async () => Response.json({ success: false }, { status: 409 }));
  const send = createStreamerClient({ tenant: 'lan-live', session: 'qc_1', fetchImpl });
  const refusal = { status: 409, message: 'Máy chủ trả HTTP 409' };
  await expect(send('ingest', { events: [] })).rejects.toMatchObject(refusal);
  expect(fetchImpl).toHaveBeenCalledWith(
    expect.stringMatching(/^https:.*\/lan-live\/api\/tiktok\/local-connector\/ingest$/),
    expect.objectContaining({
      headers: { 'X-Connector-Session': 'qc_1', 'Content-Type': 'application/json' },
    }),
  );

  await expect(send('status', {})).rejects.toThrow('Lệnh không hợp lệ.');
  expect(() => createStreamerClient({ tenant: '../admin' })).toThrow('Kênh không hợp lệ.');
});
