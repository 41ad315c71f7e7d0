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

  /**
   * Adds applications for the user. `DataKey` is the access key of a catalog entry, and `AppName`
   * the name under which it is added.
   */
  addPersonalApps(appList: { DataKey: string; AppName: string }[]) {
    return this.calls.write(ApiPaths.ADD_PERSONAL_APPS_URL, { appList });
  }
}
