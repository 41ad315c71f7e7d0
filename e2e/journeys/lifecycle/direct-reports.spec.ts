/*
 * Changes the direct reports of a prepared target user, first by steps that must leave no trace,
 * then by a removal and an addition that partly cancel each other. The counts on the page are
 * checked after each step, and the request at the end must contain only the net difference. The
 * steps build on each other, so changing one shifts the later counts.
 */
import { expect, test } from '../../fixture';
import { button, guidOf } from '../../pages/controls';
import { LATER, withRequestForTina } from '../../pages/lifecycle';

test('direct reports are changed in several steps and requested', async ({
  page,
  signIn,
  sentRequests,
  answerDialog,
}) => {
  await signIn('otto.quinn', withRequestForTina);
  await page.goto('/lcm/direct-reports');
  await button(page, 'Remove').click();
  await button(page, 'Xena Abbot').click();
  await button(page, 'Cancel').click();
  // The selection was cancelled, so nothing may be left to review.
  await button(page, 'Review').click();
  await answerDialog("You didn't make any change");
  await button(page, 'Add').click();
  // Makes sure that the step for adding is open. Otherwise, going back could leave the whole page
  // instead of that step.
  await button(page, 'Cancel').waitFor();
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Current Direct Reports: (5)' })).toBeVisible();

  // The second row of the whole list is the first search result. Both must keep their selection.
  await button(page, 'Remove').click();
  await button(page, 'Walt Zane').click();
  await page.getByRole('searchbox').fill('VICTOR');
  // Waits until the search has taken effect before a result is pressed. The upper-case text also
  // shows that the search ignores case.
  await expect(button(page, 'Ursula West')).toHaveCount(0);
  await button(page, 'Victor Young').click();
  // Walt Zane is hidden by the search but still counts as selected.
  await expect(page.getByText('2 Selected')).toBeVisible();
  await button(page, 'Remove').click();
  await expect(page.getByRole('heading', { name: 'Current Direct Reports: (3)' })).toBeVisible();

  await button(page, 'Add').click();
  // Walt Zane was removed a moment ago, so choosing him again only undoes that, and only Jon Kane
  // counts as an addition.
  for (const name of ['Walt Zane', 'Jon Kane']) {
    await page.getByRole('searchbox').fill(name);
    await button(page, name).click();
  }
  await expect(page.getByText('1 Selected')).toBeVisible();
  await button(page, 'Add').click();
  await expect(page.getByText('1 to be added, 1 to be removed')).toBeVisible();
  // The heading counts the five original reports without Victor Young, which makes 4. Jon Kane
  // isn't included before the request is carried out.
  await expect(page.getByRole('heading', { name: 'Current Direct Reports: (4)' })).toBeVisible();
  await button(page, 'Review').click();
  await expect(button(page, 'Users Removed ( 1 )')).toBeVisible();
  await button(page, 'Confirm').click();
  await answerDialog('You have successfully created the request.');
  await expect(page).toHaveURL('/mainmenu');
  // The justification and the date aren't entered in this test, so they must come from the
  // prepared request. Both lists must have exactly one entry.
  expect((await sentRequests('/requests/user/directreports'))[0].body).toMatchObject({
    ...{ targetUserId: 'tina.vale', justification: 'New post', scheduledOperationDateTime: LATER },
    guidsToChange: {
      directReportGuidsToAdd: [{ connectorId: 1, objectGUID: guidOf(13) }],
      directReportGuidsToRemove: [{ connectorId: 4, objectGUID: guidOf(6003) }],
    },
  });
});
