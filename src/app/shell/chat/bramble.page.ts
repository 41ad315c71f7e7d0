import { ChangeDetectorRef, Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { onLogout } from '../../core/events/on-logout';
import { onBackButton } from '../../core/events/on-screen';
import { AuthService } from '../../core/session/auth.service';
import { MenuId } from '../../core/constants/menu-ids';
import { MenuItems } from '../../core/constants/menu-items';
import { BrambleChatComponent } from '../../shared/chat/bramble-chat.component';

@Component({
  selector: 'app-bramble',
  imports: [BrambleChatComponent, IonContent],
  template: `
    <ion-content class="wide">
      <h1 class="visually-hidden">Bramble</h1>
      @if (isOpen()) {
        <div class="middle"><app-bramble-chat [platformHeight]="chatHeight()" /></div>
      }
    </ion-content>
  `,
  styles: `
    .middle {
      margin: 0 auto;
    }
    @media (min-width: 768px) {
      .middle {
        width: 66.6667%;
      }
    }
    @media (min-width: 992px) {
      .middle {
        width: 50%;
      }
    }
  `,
  host: { '(window:resize)': 'chatHeight.set(currentChatHeight())' },
})
export class BramblePage {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  /**
   * Whether to show the chat. It stays open while the user visits other pages, and closes when the
   * user signs out.
   */
  protected readonly isOpen = signal(false);
  protected readonly chatHeight = signal(heightOfChat());
  protected readonly currentChatHeight = heightOfChat;

  constructor() {
    onBackButton(() => this.backPage());
    const view = inject(ChangeDetectorRef);
    onLogout(() => {
      this.isOpen.set(false);
      // Update the view here, because Angular doesn't update pages that Ionic keeps alive below the
      // current one.
      view.detectChanges();
    });
  }

  ionViewWillEnter() {
    this.isOpen.set(true);
    this.auth.selectedMenuEntry.set(
      MenuItems.menuItems.find(({ id }) => id === MenuId.BRAMBLE_CHAT),
    );
  }

  private backPage() {
    void this.router.navigateByUrl('/mainmenu');
  }
}

/** Returns the height of the chat, which leaves room for the bars above and below. */
function heightOfChat() {
  return `${innerHeight - (innerHeight > 737 ? 150 : 120)}px`;
}
