import { Service } from '@angular/core';

/** What stays on the device. Texts are kept as they are, everything else as JSON. */
@Service()
export class StorageService {
  /** Undefined when nothing readable is there. Texts are read with `parse` off, or "123" becomes a number. */
  localGet<Value = string>(key: string, parse?: true): Value | undefined;
  localGet(key: string, parse: false): string | undefined;
  localGet(key: string, parse = true): unknown {
    const text = localStorage.getItem(key);
    if (text === null || text === 'null' || text === 'undefined') return undefined;
    if (!parse) return text;
    try {
      return JSON.parse(text) as unknown;
    } catch {
      return undefined;
    }
  }

  localSet(key: string, value: unknown) {
    localStorage.setItem(key, typeof value === 'string' ? value : String(JSON.stringify(value)));
  }

  localRemove(key: string) {
    localStorage.removeItem(key);
  }

  localClear() {
    localStorage.clear();
  }
}
