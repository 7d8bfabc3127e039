import { expect, test } from 'vitest';
import {
  gjCreateDecorLayer,
  gjLoadDecorLayers,
  gjSerializeDecorLayers,
  gjValidateDecorLayers,
} from './decorLayers.ts';

test('what others have stored is read with its gaps filled', () => {
  expect(gjLoadDecorLayers('none')).toEqual([]);
  expect(gjLoadDecorLayers([null, 5, { id: 'a' }])).toMatchObject([
    {
      id: 'a',
      type: 'image',
      parentId: 'gift-jar-root',
      x: 0.5,
      scale: 0.2,
      zIndex: 2,
      visible: true,
    },
  ]);
  const turned = { id: 'a', transform: { x: 0.3 }, x: 0.9, y: 0.7 };
  expect(gjLoadDecorLayers([turned])).toMatchObject([{ x: 0.3, y: 0.7 }]);
});

test('numbers are stored as numbers, whatever was typed', () => {
  const layers = [{ id: ' a ', x: '0.25', y: ' ', scale: true, rotate: '12px', opacity: ' 0.5 ' }];
  expect(gjSerializeDecorLayers(layers)).toMatchObject([
    { id: 'a', x: 0.25, y: 0.5, scale: 0.2, rotate: 0, opacity: 0.5, zIndex: 2 },
  ]);
});

const heart = { ...gjCreateDecorLayer('heart'), id: 'a' };

test.each([
  [[null], 'Mỗi layer phải có ID.'],
  [[{ ...heart, id: 'gift-jar-root' }], 'ID “gift-jar-root” được hệ thống dành riêng.'],
  [[heart, heart], 'ID layer bị trùng tại “a”'],
  [[{ ...heart, type: 'gif' }], 'Layer “a” có loại không hỗ trợ.'],
  [[{ ...heart, parentId: 'b' }], 'Layer “a” phải neo trực tiếp vào hũ quà.'],
])('a list that no jar could carry is refused: %#', (layers, reason) => {
  expect(() => gjValidateDecorLayers(layers)).toThrow(reason);
});

test('a page with rules of its own for anchors has its say', () => {
  const engine = {
    validateAnchors() {
      throw Object.assign(new Error('?'), { issue: 'cycle', layerId: 'a' });
    },
  };
  expect(gjValidateDecorLayers([heart])).toEqual([heart]);
  expect(() => gjValidateDecorLayers([heart], engine)).toThrow('quan hệ neo tạo vòng lặp tại “a”');
});
