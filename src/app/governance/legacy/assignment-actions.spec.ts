/*
 * Checks which buttons `AssignmentActions` offers for each kind of row, and in which order. Each
 * case builds a minimal row, opens an empty page that owns the actions, and compares the button
 * texts.
 */
import { Component } from '@angular/core';
import { beforeEach, expect, it } from 'vitest';
import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import { openView } from '../../shared/people/people.fixture';
import { AssignmentActions } from './assignment-actions';
import { assignmentList } from './assignment-list';

/**
 * Stands in for a real page, because the actions and the list need an injection context when they
 * are created.
 */
@Component({ template: '' })
class Page {
  readonly actions = new AssignmentActions(assignmentList());
}

// Vitest runs the returned function after each test, so the stored address doesn't leak into the
// next one.
beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  return () => localStorage.clear();
});

const task = (isAuditorAssignment: boolean) => ({
  agData: { assignmentTaskId: 601, isAuditorAssignment },
});

// The filter isn't in admin mode here, so "More" appears for reviews but not for the other
// request. A work item gets neither marks nor "More".
it.each([
  [
    "an auditor's assignment",
    'agassignment',
    task(true),
    ['Approve', 'Revoke', 'Read', 'Flag', 'More'],
  ],
  [
    "a reviewer's assignment",
    'agassignment',
    task(false),
    ['Accept', 'Reject', 'Read', 'Flag', 'More'],
  ],
  ['an assignment without a task ID', 'agassignment', {}, []],
  ['another request', 'privilege', {}, ['Approve', 'Deny', 'Read', 'Flag']],
  ['a work item', 'grantoritems', {}, ['Approve', 'Deny']],
])('offers the right actions for %s', (_, vondRequestType, more, texts) => {
  const row = { requestId: 701, vondRequestType, ...more } as FulfilmentRequest;
  const { view } = openView(Page, {});
  expect(view.actions.of(row).map(({ text }) => text)).toEqual(texts);
});
