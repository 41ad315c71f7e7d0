import type { Observable } from 'rxjs';
import type { DocumentProvider } from './document-provider';
import type { DocumentQuery, Fields } from './document-query';
import { standInCloud } from './stand-in-cloud';

export class StandInDocuments implements DocumentProvider {
  private readonly cloud;

  constructor(url: string) {
    // The connection is shared: if one already exists, it is returned and this `url` is ignored.
    this.cloud = standInCloud(url);
  }

  collection(path: string, query: DocumentQuery) {
    return this.cloud.listen({ ...query, path }) as Observable<Fields[]>;
  }

  document(path: string) {
    return this.cloud.listen({ path }) as Observable<Fields | undefined>;
  }

  add(collection: string, fields: Fields) {
    return this.cloud.write('POST', collection, fields);
  }

  replace(path: string, fields: Fields) {
    return this.cloud.write('PUT', path, fields);
  }

  update(path: string, fields: Fields) {
    return this.cloud.write('PATCH', path, fields);
  }

  delete(path: string) {
    return this.cloud.write('DELETE', path);
  }
}
