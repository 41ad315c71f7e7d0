import { PathLocationStrategy } from '@angular/common';
import { Injectable } from '@angular/core';
import type { Router } from '@angular/router';

interface Counts {
  /** How many steps within the application led to this entry of the history. */
  steps?: number;
  /** How many dialogs that fill the screen are open on the page: each has an entry of its own. */
  dialogs?: number;
}
const counts = () => history.state as Counts | null;
const stepsSoFar = () => Number(counts()?.steps) || 0;

/** How many steps back the page itself lies, below its open dialogs. */
export const dialogSteps = () => Number(counts()?.dialogs) || 0;

/** Adds an entry for a dialog, so that the browser's Back closes that and stays on the page. */
export function addDialogStep() {
  const dialogs = dialogSteps() + 1;
  history.pushState({ ...counts(), dialogs }, '');
  return dialogs;
}

/**
 * Counts the steps within the application, and keeps the count in the browser's history, where it survives a reload.
 * `history.length` wouldn't do: it also counts other sites, and other pages of this host.
 */
@Injectable()
export class HistorySteps extends PathLocationStrategy {
  override pushState(state: object | null, title: string, url: string, query: string) {
    super.pushState({ ...state, steps: stepsSoFar() + 1 }, title, url, query);
  }

  override replaceState(state: object | null, title: string, url: string, query: string) {
    const dialogs = url === this.path() ? dialogSteps() : 0;
    super.replaceState({ ...state, steps: stepsSoFar(), dialogs }, title, url, query);
  }
}

/** Whether the browser's step back leads to a page of this application. */
export const hasStepBack = () => stepsSoFar() > 0;

/** Whether the browser's Back or Forward led to this page. Work goes on then; whoever opens a page anew wants to begin. */
export function isReturn(router: Router) {
  const arrival = router.currentNavigation() ?? router.lastSuccessfulNavigation();
  return arrival?.trigger === 'popstate';
}
