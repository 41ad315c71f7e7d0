/*
 * Shows the accounts that a user has in the connected systems, and opens dialogs with the systems,
 * the contact details and the manager. The parent route's first URL segment decides once, at
 * construction, whether the user comes from the help-desk record or from the session. The
 * connectors, and from them `systems` and `owner`, are derived from `targetUser`, as is the
 * picture. The contact and manager dialogs first load extended details through `sending`, which is
 * cancelled when the page is left.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import {
  createOutline,
  keyOutline,
  peopleOutline,
  personOutline,
  serverOutline,
} from 'ionicons/icons';
import { GssService } from '../../core/api/groups/gss.service';
import { ConnectorService } from '../../core/api/users/connector.service';
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { pageAction } from '../../core/http/page-action';
import { UserService } from '../../core/people/user.service';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import { MessageConstants } from '../../core/constants/message-constants';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { LcHeaderComponent } from '../../shared/headers/lc-header.component';
import { AssistedActionService } from '../../shared/help-desk/assisted-action.service';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { SystemPictureComponent } from '../../shared/passwords/system-picture.component';
import { PeopleDialogs } from '../../shared/people/people-dialogs.service';
import { AnotherUserComponent } from '../another-user.component';
import { targetUser, type Target } from '../../shared/help-desk/target.service';
import { AccountOwnerComponent } from './account-owner.component';

/**
 * Shared by `preload` and `goToSystems`. A repeated dynamic import yields the same module, so
 * opening the dialog can use the code that was loaded ahead.
 */
const loadSystems = () => import('./user-systems.modal').then((m) => m.UserSystemsModal);

/**
 * Shows the accounts of a user. If the URL begins with "/hd", this is the caller that a help-desk
 * agent helps. If it begins with "/pm", it is the signed-in user.
 */
@Component({
  selector: 'app-account-info',
  imports: [
    AccountOwnerComponent,
    AnotherUserComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    LcHeaderComponent,
    LoadFailedComponent,
    PageActionsComponent,
    SystemPictureComponent,
  ],
  templateUrl: './account-info.page.html',
  styleUrl: './account-info.page.scss',
})
export class AccountInfoPage {
  private readonly action = inject(AssistedActionService);
  private readonly auth = inject(AuthService);
  private readonly connectors = inject(ConnectorService);
  private readonly gss = inject(GssService);
  private readonly modals = inject(DialogService);
  private readonly pictures = inject(UserService);
  private readonly utility = inject(UtilityService);
  private readonly sending = pageAction();
  protected readonly dialogs = inject(PeopleDialogs);

  /**
   * If the parent route or its segment is missing, this is false and the page shows the signed-in
   * user.
   */
  protected readonly isHelpDesk = inject(ActivatedRoute).snapshot.parent?.url[0]?.path === 'hd';
  protected readonly menuEntry = menuEntryOf(
    this.auth,
    this.isHelpDesk ? 'hd' : 'pm',
    'account-info',
  );
  /**
   * Has to stay below `isHelpDesk` and above `userConnectors`, because fields are initialized in
   * order and each initializer reads the one before.
   */
  private readonly targetUser = this.isHelpDesk
    ? targetUser.injectRecord()
    : computed(() => this.signedInUser());

  protected readonly userConnectors = pageResource({
    params: this.targetUser,
    load: (user) => this.connectors.getUserConnectors(user, true),
    hidesErrorDialog: true,
  });
  /**
   * Empty as long as there is no value or the reply has no list, so readers needn't handle
   * undefined.
   */
  protected readonly systems = computed(
    () => this.userConnectors.value()?.response.systemConnectors ?? [],
  );
  /**
   * The user, with a name if possible. If the agent entered a user ID instead of selecting a user,
   * the name is taken from one of the systems.
   */
  protected readonly owner = computed(() => {
    const user = this.targetUser();
    const systemWithName = this.systems().find((system) => system.systemUserDisplayName);
    // The user's own name comes first, then the first system name that was found. `||` skips empty
    // names as well as missing ones. Until a name is known, `displayName` stays undefined, which
    // `AccountOwnerComponent` tests.
    const displayName = user?.displayName || systemWithName?.systemUserDisplayName || undefined;
    return user && { ...user, displayName };
  });
  protected readonly targetUserImage = computed(() =>
    this.pictures.pictureOf(this.targetUser()?.domain, this.targetUser()?.userId),
  );

  constructor() {
    addIcons({ createOutline, keyOutline, peopleOutline, personOutline, serverOutline });
    preload(loadSystems);
    onBackButton(() => void this.backPage());
    // Otherwise, a details request that is still running could open its dialog after the user has
    // left.
    onPageLeave(this.sending.cancel);
    // Runs again when the target user changes. `untracked` keeps signals that the picture service
    // may read from becoming dependencies, so a change in its cache can't restart this effect.
    effect(() => {
      const { domain = '', userId = '' } = this.targetUser() ?? {};
      // If the picture can't be loaded, the avatar shows the user's initials.
      untracked(() => this.pictures.checkAndUpdateUserCachePicture(domain, userId)).catch(
        () => undefined,
      );
    });
  }

  /**
   * Converts the session's user to the `Target` shape that the help-desk record also has, so the
   * rest of the page needn't know the source. Returns undefined if nobody is signed in.
   */
  private signedInUser(): Target | undefined {
    const user = this.auth.loggedUser();
    if (!user) return undefined;
    const { UserPrimaryDomain: domain, UserId: userId, UserGUID: userGuid = '' } = user;
    return { domain, userId, userGuid, email: user.UserEmail, displayName: user.UserName };
  }

  /**
   * Also runs for the device's back button. An agent goes back to choosing a user for this same
   * page, whereas a signed-in user goes to the main menu.
   */
  protected backPage() {
    return this.isHelpDesk ? this.action.chooseUser('account-info') : this.action.backToMainMenu();
  }

  /**
   * The dialog gets the values that the signals have at this moment. Systems that finish loading
   * later don't reach a dialog that is already open.
   */
  protected goToSystems(targetUser: Target) {
    const inputs = {
      targetUser,
      userConnectors: this.systems(),
      targetUserImage: this.targetUserImage(),
    };
    return this.modals.open('Systems', loadSystems, inputs, { animated: false });
  }

  protected async goToUserContactInfo(user: Target) {
    const details = await this.loadDetails(user);
    if (details) await this.dialogs.showContactInfo({ ...details, image: this.targetUserImage() });
  }

  /**
   * Tells three results apart: a manager opens the dialog, details without a manager show the
   * alert, and no details at all show nothing here. That way, a load without a result isn't
   * mistaken for a user without a manager.
   */
  protected async goToManagerInfo(user: Target) {
    const details = await this.loadDetails(user);
    if (details?.managerDetails) await this.dialogs.showManagerInfo(details.managerDetails);
    else if (details) await this.utility.displayErrorAlert(MessageConstants.NO_MANAGER);
  }

  /**
   * Callers have to test the result, because `run` may end without details. Both dialogs use the
   * same `sending`, so leaving the page cancels either load.
   */
  private loadDetails({ userId, domain }: Target) {
    return this.sending.run(() => this.gss.getExtendedUserDetails(userId, domain, true));
  }
}
