import { Injectable } from '@angular/core';
import { map } from 'rxjs';
import { requireResponse } from '../../core/http/outcome';
import { ApiPaths } from '../../core/constants/api-paths';
import type { PortalRecord } from '../sso-app';
import { createSsoApi } from '../sso-api';

type AppSwitch = 'AutoSignOnEnabled' | 'ShowCostEnabled' | 'Hidden';

const instanceIds = (app: PortalRecord) => ({
  ssoInstanceID: app.Id,
  ssoEntInstanceID: app.SsoEnterpriseInstanceId,
});

/** Changes the user's applications. Each request changes one application. */
@Injectable()
export class SsoEditService {
  private readonly api = createSsoApi();

  getCredentials(accessKey: string) {
    const path = `${ApiPaths.GET_CREDENTIALS_APP}?access_token=`;
    return this.api
      .read<{ username?: string | null; password?: string | null }>(
        path,
        `&formSignatureKey=${accessKey}`,
      )
      .pipe(
        map((reply) => {
          // Reject unrelated responses. Otherwise, a missing password would be treated as empty and
          // then saved.
          if (!('password' in requireResponse(reply)))
            throw new Error('The answer has no credentials.');
          return { username: reply.username ?? '', password: reply.password ?? '' };
        }),
      );
  }

  updateApplications(app: PortalRecord) {
    return this.api.write(ApiPaths.UPDATE_INSTANCE_CREDENTIAL_URL, {
      ...instanceIds(app),
      targetUser: app.TargetUser,
      targetPassword: app.Password,
    });
  }

  updateInstanceAutoSignOnAttribute(app: PortalRecord) {
    return this.toggleSwitch(
      ApiPaths.UPDATE_INSTANCE_AUTO_SIGNON_ATTRIBUTE_URL,
      app,
      'AutoSignOnEnabled',
    );
  }

  updateInstanceShowCostAttribute(app: PortalRecord) {
    return this.toggleSwitch(
      ApiPaths.UPDATE_INSTANCE_SHOW_COST_ATTRIBUTE_URL,
      app,
      'ShowCostEnabled',
    );
  }

  updateInstanceHiddenAttribute(app: PortalRecord) {
    return this.toggleSwitch(ApiPaths.UPDATE_INSTANCE_HIDDEN_ATTRIBUTE_URL, app, 'Hidden');
  }

  updateInstanceTags({ Id, Tags }: PortalRecord) {
    return this.api.write(ApiPaths.UPDATE_INSTANCE_TAGS_URL, {
      ssoInstanceID: Id,
      tags: Tags ?? '',
    });
  }

  removeInstance({ Id }: PortalRecord) {
    return this.api.write(ApiPaths.DELETE_INSTANCE_URL, { ssoInstanceID: Id });
  }

  /** Turns a setting on if it is off in the record, and off if it is on. */
  private toggleSwitch(path: string, app: PortalRecord, name: AppSwitch) {
    return this.api.write(path, { ...instanceIds(app), [name]: !app[name] });
  }
}
