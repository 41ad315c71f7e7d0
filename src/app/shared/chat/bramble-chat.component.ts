import {
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { ChatWidget } from '../../core/chat/chat-widget';
import { getPosition } from '../../core/device/position';
import { RdsService } from '../../core/discovery/rds.service';
import { AuthService } from '../../core/session/auth.service';
import { LoadFailedComponent } from '../list/load-failed.component';
import { darkStyleSet, FONT, lightStyleSet } from './chat-styles';

/** Shows the chat assistant. Each instance starts a new conversation. */
@Component({
  selector: 'app-bramble-chat',
  imports: [IonSpinner, LoadFailedComponent],
  template: `
    <div
      #chat
      id="webchat"
      role="main"
      [hidden]="isFailed()"
      [style.height]="platformHeight()"
    ></div>
    @if (isFailed()) {
      <app-load-failed (retry)="getBrambleTokenAndStartBramble()" />
    }
    @if (isStarting()) {
      <ion-spinner aria-label="Loading" />
    }
  `,
  styles: `
    app-bramble-chat {
      position: relative;
      display: block;

      > ion-spinner {
        position: absolute;
        top: 40%;
        left: calc(50% - 14px);
      }
      .webchat__send-box__main {
        margin: 0 10px;
        border-radius: var(--radius);
      }
    }
  `,
  // Without encapsulation, the styles also apply to the elements that the chat widget creates.
  encapsulation: ViewEncapsulation.None,
})
export class BrambleChatComponent {
  private readonly auth = inject(AuthService);
  private readonly rds = inject(RdsService);
  private readonly widget = inject(ChatWidget);
  private readonly destroyed = inject(DestroyRef);
  private readonly element = viewChild.required<ElementRef<HTMLElement>>('chat');
  private actualStyleSet: object = lightStyleSet;
  private endChat?: () => void;

  /** Height of the chat, as a CSS length. */
  readonly platformHeight = input('480px');
  protected readonly isStarting = signal(false);
  protected readonly isFailed = signal(false);

  constructor() {
    const dark = matchMedia('(prefers-color-scheme: dark)');
    const follow = () => this.setBrowserColors(dark.matches);
    follow();
    dark.addEventListener('change', follow);
    this.destroyed.onDestroy(() => {
      dark.removeEventListener('change', follow);
      this.endChat?.();
    });
  }

  setBrowserColors(isDark: boolean) {
    this.actualStyleSet = isDark ? darkStyleSet : lightStyleSet;
    this.getBrambleTokenAndStartBramble();
  }

  getBrambleTokenAndStartBramble() {
    this.isStarting.set(true);
    this.isFailed.set(false);
    this.auth
      .getBrambleToken()
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: (answer) => void this.startBramble(answer.replace(/^"|"$/g, '')),
        error: () => this.fail(),
      });
  }

  async startBramble(token: string) {
    try {
      if (!token) return this.fail();
      const end = await this.widget.render(this.element().nativeElement, {
        token,
        userId: `mobile_${this.uuidv4()}`,
        language: navigator.language,
        styleOptions: this.actualStyleSet,
        // 18 pixels at the browser's default font size. Scales with the user's setting.
        text: { fontFamily: FONT, fontSize: '1.125rem' },
        onConversation: (conversationId) => void this.sendUserData(conversationId),
        onFailure: () => this.fail(),
      });
      this.endChat?.();
      this.endChat = end;
      // The user may have left the page while the widget was loading.
      if (this.destroyed.destroyed) end();
    } catch (error) {
      console.warn("Couldn't start the chat", error);
      this.fail();
    } finally {
      this.isStarting.set(false);
    }
  }

  private fail() {
    this.isStarting.set(false);
    this.isFailed.set(true);
  }

  private async sendUserData(conversationId: string) {
    const { latitude, longitude } = (await getPosition()) ?? {};
    this.rds
      .sendBrambleUserData(conversationId, latitude, longitude, '')
      .subscribe({ error: () => undefined });
  }

  uuidv4() {
    return crypto.randomUUID();
  }
}
