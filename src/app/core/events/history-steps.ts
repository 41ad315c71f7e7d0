import { PathLocationStrategy } from '@angular/common';
import { Injectable } from '@angular/core';

const stepsSoFar = () => Number((history.state as { steps?: number } | null)?.steps) || 0;

/**
 * Counts the steps within the application, and keeps the count in the browser's history, where it survives a reload.
 * How long that history is says nothing: before the first step lie other sites, and other pages of this host.
 */
@Injectable()
export class HistorySteps extends PathLocationStrategy {
  override pushState(state: object | null, title: string, url: string, query: string) {
    super.pushState({ ...state, steps: stepsSoFar() + 1 }, title, url, query);
  }

  override replaceState(state: object | null, title: string, url: string, query: string) {
    super.replaceState({ ...state, steps: stepsSoFar() }, title, url, query);
  }
}

/** Whether the browser's step back leads to a page of this application. */
export const hasStepBack = () => stepsSoFar() > 0;
