import { Component, computed, inject } from '@angular/core';
import { environment } from '../../../settings/environment';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';

const { deployments } = environment;

/** Buttons to switch to another deployment of the application without signing in again. */
@Component({
  selector: 'app-deployment-switch',
  template: `
    @for (one of choices(); track one.value) {
      <button
        type="button"
        [attr.aria-pressed]="one.value === appMode"
        (click)="one.value === appMode || segmentChanged(one.url)"
      >
        {{ one.text }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: 2px;
      margin-right: var(--space-2);
      padding: 2px;
      border-radius: var(--radius);
      background: rgb(0 0 0 / 18%);
    }
    :host(:empty) {
      display: none;
    }
    button {
      min-width: 52px;
      height: 32px;
      border-radius: 8px;
      background: none;
      color: var(--on-module);
      font-size: 13px;
      font-weight: 600;
    }
    [aria-pressed='true'] {
      background: var(--surface);
      color: var(--ink);
    }
  `,
  host: { role: 'group', 'aria-label': 'Deployment' },
})
export class DeploymentSwitchComponent {
  private readonly auth = inject(AuthService);
  private readonly storage = inject(StorageService);

  protected readonly appMode = deploymentOf(location.hostname);
  protected readonly choices = computed(() => {
    const domain = this.auth.loggedUser()?.UserPrimaryDomain ?? '';
    return [
      { value: 'dev', text: 'Dev', url: deployments.devDeploymentUrl },
      { value: 'preview', text: 'Beta', url: deployments.previewDeploymentUrl },
      { value: 'stable', text: 'Live', url: deployments.stableDeploymentUrl },
    ].filter(
      ({ value, url }) =>
        url && (value !== 'dev' || deployments.devDeploymentDomains.includes(domain)),
    );
  });

  protected segmentChanged(url: string) {
    const query = {
      refreshToken: this.auth.getRefreshToken(),
      baseUrl: this.auth.baseUrl,
      menuItems: this.storage.localGet(this.auth.mainMenuKey, false),
    };
    const pairs = Object.entries(query).map(
      ([key, value]) => `${key}=${encodeURIComponent(value ?? '')}`,
    );
    // Sign out of this deployment only. Otherwise, the user would still be signed in here after
    // signing out of the other one. The session on the server stays active, because the other
    // deployment uses it.
    const signedOut = this.auth.doLogoutUser(false);
    this.auth.leave(async () => {
      await signedOut;
      // The link expires after a minute, so that nobody can use it later from the browser's
      // history.
      location.assign(`${url}?${pairs.join('&')}&time=${Date.now()}`);
    });
  }
}

/** Returns the deployment that a host belongs to, if any. */
export function deploymentOf(host: string) {
  if (host.includes('dev')) return 'dev';
  if (host.includes('qa')) return 'preview';
  return host.includes(deployments.stableHostMarker) ? 'stable' : undefined;
}
