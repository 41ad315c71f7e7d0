/*
 * Checks which names `missingSettings` lists, starting from settings that are complete and
 * spoiling one thing per case.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cloudProject, production } from '../src/settings/production.ts';
import { missingSettings } from './missing-settings.ts';

/**
 * `vapidKey` keeps its value from production.ts, and the last case passes only while that value
 * counts as missing.
 */
const filledIn = {
  ...production,
  rdsUrl: 'https://discovery.harbor.test/api',
  captchaSiteKey: 'key',
  credentialVector: [1, 2],
  chatTokenUrl: 'https://chat.harbor.test/token',
  website: { name: 'Harbor', url: 'https://harbor.test' },
  batchPasswordTemplateUrl: 'https://files.harbor.test/template.csv',
};

/**
 * A project ID makes the push key required. The other cases need `cloudProject` to have none.
 */
const withProject = { ...cloudProject, projectId: 'harbor' };

for (const [title, settings, project, names] of [
  ['nothing if all are filled in', filledIn, cloudProject, []],
  ['an empty key', { ...filledIn, captchaSiteKey: '' }, cloudProject, ['captchaSiteKey']],
  ['an example address', { ...filledIn, rdsUrl: production.rdsUrl }, cloudProject, ['rdsUrl']],
  ['the push key only with a cloud project', filledIn, withProject, ['vapidKey']],
] as const) {
  void test(`the build lists ${title}`, () => {
    // Keeps "rdsUrl" of "rdsUrl: nobody can sign in", so the consequences can be reworded freely.
    const listed = missingSettings(settings, project).map((line) => line.split(':')[0]);
    assert.deepEqual(listed, names);
  });
}
