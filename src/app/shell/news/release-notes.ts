interface ProductModule {
  id: string;
  /** The address of its picture. */
  icon: string;
  name: string;
}

export interface Release {
  id: string;
  app_version?: string;
  dtRelease?: Date;
  dtCreated?: Date;
}

export interface ReleaseNote {
  module?: ProductModule;
  description: string;
  mockups?: { filePath: string }[];
}

export interface LegacyPost {
  id: string;
  /** Of a list only the first one counts. */
  module?: ProductModule | ProductModule[];
  title: string;
  app_version: string;
  description: string;
  /** Addresses of pictures. */
  mockups?: string[];
}

export interface ModuleNotes {
  id: string;
  module?: ProductModule;
  notes: ReleaseNote[];
}

/** Notes by the part of the product that they are about. Those with a number come first, by that number. */
export function byModule(notes: ReleaseNote[]): ModuleNotes[] {
  // It is an object's keys that come in this order.
  const groups = Object.create(null) as Record<string, ModuleNotes>;
  for (const note of notes) {
    const id = note.module?.id ?? '';
    (groups[id] ??= { id, module: note.module, notes: [] }).notes.push(note);
  }
  return Object.values(groups);
}

export function newestFirst(releases: Release[]) {
  const time = ({ dtRelease }: Release) => dtRelease?.getTime() ?? 0;
  return [...releases].sort((one, other) => time(other) - time(one));
}

/** Such as "August 2023". */
export function monthOf(date: Date | undefined) {
  return date?.toLocaleDateString('en-US', { month: 'long', year: 'numeric' }) ?? '';
}
