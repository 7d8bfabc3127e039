import { readFileSync } from 'node:fs';
import { join } from 'node:path';

/** Names that steer Node.js or the desktop shell, in this process and in every child. No file may set them. */
const STEERING = /^(?:NODE|ELECTRON)_/i;

/** The settings of one `.env` text. A later line for a name wins; a "#" within a value is part of it. */
export function parseEnvText(text: string): ReadonlyMap<string, string> {
  const settings = new Map<string, string>();
  for (const line of text.split(/\r?\n/).map((raw) => raw.trim())) {
    const equals = line.indexOf('=');
    if (line.startsWith('#') || equals < 1) continue;

    const name = line
      .slice(0, equals)
      .trim()
      .replace(/^export /, '')
      .trim();
    const value = line.slice(equals + 1).trim();
    if (name) settings.set(name, /^(["']).*\1$/s.test(value) ? value.slice(1, -1) : value);
  }
  return settings;
}

/** Fills variables that are not set at all from the folder's `.env`; one that is set to nothing stays so. */
export function loadEnvFiles(folder = process.cwd(), environment = process.env): void {
  let text: string;
  try {
    text = readFileSync(join(folder, '.env'), 'utf8');
  } catch {
    return;
  }
  for (const [name, value] of parseEnvText(text)) {
    if (!STEERING.test(name)) environment[name] ??= value;
  }
}
