import { Injectable } from '@angular/core';
import { ApiPaths } from '../../core/constants/api-paths';
import type { CatalogueEntry } from '../sso-app';
import { createSsoApi } from '../sso-api';

@Injectable()
export class SsoAppAddService {
  private readonly api = createSsoApi();

  getAddApplications() {
    return this.api.readList<CatalogueEntry>(ApiPaths.GET_ADD_APPS_URL);
  }

  /**
   * Adds applications for the user. `DataKey` is the access key of a catalog entry, and `AppName`
   * the name under which it is added.
   */
  addPersonalApps(appList: { DataKey: string; AppName: string }[]) {
    return this.api.write(ApiPaths.ADD_PERSONAL_APPS_URL, { appList });
  }
}
