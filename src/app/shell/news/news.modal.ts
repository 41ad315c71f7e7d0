import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { combineLatest, map, of, switchMap, take, type Observable } from 'rxjs';
import { pageResource } from '../../core/http/page-resource';
import { ModulesHeaderComponent } from '../../shared/headers/modules-header.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { MockupsComponent } from './mockups.component';
import { NewPostService } from './new-post.service';
import {
  byModule,
  monthOf,
  newestFirst,
  type LegacyPost,
  type ModuleNotes,
  type Release,
  type ReleaseNote,
} from './release-notes';

/** Parts of the product that are released separately. */
const NewsProject = {
  APP: { id: 'APP', name: 'Client', index: 0 },
  VOND: { id: 'VOND', name: 'Server', index: 1 },
  AGENT: { id: 'AGENT', name: 'Agent', index: 2 },
  CLOUD_REPORTS: { id: 'CLOUD_REPORTS', name: 'Reports', index: 3 },
} as const;
type NewsProject = (typeof NewsProject)[keyof typeof NewsProject];

function sourcesOf(news: NewPostService) {
  return {
    APP: [() => news.getAppRelases(), (id: string) => news.getAppRelaseNotes(id)],
    VOND: [() => news.getVondRelases(), (id: string) => news.getVondRelaseNotes(id)],
    AGENT: [() => news.getAgentRelases(), (id: string) => news.getAgentRelaseNotes(id)],
    CLOUD_REPORTS: [
      () => news.getCloudReportsRelases(),
      (id: string) => news.getCloudReportsRelaseNotes(id),
    ],
  } as const;
}

interface Content {
  releases: (Release & { notes: ReleaseNote[]; modules: ModuleNotes[] })[];
  legacy: LegacyPost[];
}

/** Shows the release notes of each part of the product. */
@Component({
  selector: 'app-news-modal',
  imports: [
    IonContent,
    IonSkeletonText,
    LoadFailedComponent,
    MockupsComponent,
    ModulesHeaderComponent,
  ],
  templateUrl: './news.modal.html',
  styleUrl: './news.modal.scss',
})
export class NewsModalComponent {
  private readonly dialog = inject(IonModalToken);
  private readonly newPostService = inject(NewPostService);

  private readonly sources = sourcesOf(this.newPostService);
  private readonly reportReleases = pageResource({
    load: () => this.newPostService.getCloudReportsRelases().pipe(take(1)),
    isLive: true,
  });
  protected readonly projects = computed(() =>
    Object.values(NewsProject).filter(
      (project) => project !== NewsProject.CLOUD_REPORTS || this.reportReleases.value()?.length,
    ),
  );
  protected readonly projectSelected = signal<NewsProject>(NewsProject.APP);
  protected readonly isAgent = computed(() => this.projectSelected() === NewsProject.AGENT);
  protected readonly content = pageResource({
    params: this.projectSelected,
    load: (project) => this.read(project),
    isLive: true,
  });
  /**
   * Modules for which all notes are displayed. Each key consists of a release ID and a module ID.
   */
  private readonly expanded = signal<ReadonlySet<string>>(new Set());

  protected readonly monthOf = monthOf;

  private read(project: NewsProject): Observable<Content> {
    const [releases, notesOf] = this.sources[project.id];
    return releases().pipe(
      switchMap((found) => {
        if (found.length) {
          const withNotes = newestFirst(found).map((release) =>
            notesOf(release.id).pipe(
              map((notes) => ({ ...release, notes, modules: byModule(notes) })),
            ),
          );
          return combineLatest(withNotes).pipe(map((all) => ({ releases: all, legacy: [] })));
        }
        const posts = project === NewsProject.APP ? this.newPostService.getAllLegacy() : of([]);
        return posts.pipe(map((legacy) => ({ releases: [], legacy })));
      }),
    );
  }

  protected fetchReleaseNotesClick(project: NewsProject) {
    this.projectSelected.set(project);
  }

  protected tryAgain() {
    this.content.reload();
    if (this.reportReleases.state() === 'failed') this.reportReleases.reload();
  }

  protected isExpanded(release: Release, { id }: ModuleNotes) {
    return this.expanded().has(`${release.id}/${id}`);
  }

  protected showMore(release: Release, { id }: ModuleNotes) {
    this.expanded.update((keys) => new Set(keys).add(`${release.id}/${id}`));
  }

  protected hasMore({ notes }: ModuleNotes) {
    return notes.length > 1 || !!notes[0].mockups?.length;
  }

  protected picturesOf({ mockups = [] }: ReleaseNote) {
    return mockups.map(({ filePath }) => filePath);
  }

  protected moduleOf({ module }: LegacyPost) {
    return Array.isArray(module) ? module[0] : module;
  }

  protected dismiss() {
    void this.dialog.dismiss();
  }
}
