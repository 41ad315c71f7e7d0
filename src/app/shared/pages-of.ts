import type { Type } from '@angular/core';

/** For the rows of a route table: a page from its module's one file of them, which is fetched when somebody goes there. */
export function pagesOf<Pages>(load: () => Promise<Pages>) {
  return (choose: (pages: Pages) => Type<unknown>) => ({
    loadComponent: () => load().then(choose),
  });
}
