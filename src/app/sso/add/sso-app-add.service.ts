import { Injectable } from '@angular/core';
import { ApiPaths } from '../../core/constants/api-paths';
import type { CatalogueEntry } from '../sso-app';
import { createSsoApi } from '../sso-calls';

@Injectable()
export class SsoAppAddService {
  private readonly calls = createSsoApi();

  getAddApplications() {
    return this.calls.readList<CatalogueEntry>(ApiPaths.GET_ADD_APPS_URL);
  }

  /** `DataKey` is an entry's access key, `AppName` what the person's copy is to be called. */
  addPersonalApps(appList: { DataKey: string; AppName: string }[]) {
    return this.calls.write(ApiPaths.ADD_PERSONAL_APPS_URL, { appList });
  }
}
