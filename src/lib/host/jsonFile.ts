import { readFileSync } from 'node:fs';
import { type Fields, fieldsOf, parseJson } from '../read.ts';

/** The record that a JSON file holds; an empty one when the file is missing or broken. */
export function readJsonFile(file: string): Fields {
  try {
    return fieldsOf(parseJson(readFileSync(file, 'utf8')));
  } catch {
    return {};
  }
}
