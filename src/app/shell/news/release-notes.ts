interface ProductModule {
  id: string;
  /** URL of the module's icon. */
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
  /** If this is a list, only the first module is used. */
  module?: ProductModule | ProductModule[];
  title: string;
  app_version: string;
  description: string;
  /** URLs of screenshots. */
  mockups?: string[];
}

export interface ModuleNotes {
  id: string;
  module?: ProductModule;
  notes: ReleaseNote[];
}

/** Groups the notes by module. Modules with a numeric ID come first, in ascending order. */
export function byModule(notes: ReleaseNote[]): ModuleNotes[] {
  // This order needs no sorting, because JavaScript lists an object's integer keys first, in
  // ascending order.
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

/** Returns the month and year, such as "August 2023". */
export function monthOf(date: Date | undefined) {
  return date?.toLocaleDateString('en-US', { month: 'long', year: 'numeric' }) ?? '';
}
