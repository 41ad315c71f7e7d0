/*
 * Lists the workflow steps that a person takes part in, searches them and files requests to remove
 * the person from some. `about` resolves the person in the path for all routes. A removal doesn't
 * touch the list itself: it hands an effect to `lifecycleAction`, and the lists leave out whatever
 * `removedStepsOf` holds.
 */
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { RequestKind, RequestType } from '../../src/app/core/constants/request-types.ts';
import { findPerson } from '../data/people.ts';
import type { Person } from '../data/person.ts';
import {
  removeFromSteps,
  removedStepsOf,
  stepsOf,
  type WorkflowStep,
} from '../data/workflow-steps.ts';
import { lifecycleAction } from '../lifecycle-action.ts';
import { route } from '../router.ts';

interface Removal {
  justification: string;
  /**
   * If empty, the request gets no `effectiveDate` at all.
   */
  updateTime: string;
  /**
   * Only the `workflowDetailID` of these steps is used.
   */
  workflows: WorkflowStep[];
  /**
   * Passed to `lifecycleAction` as `isDirect`.
   */
  isAdmin: boolean;
}

const base = '/vond/api/workflow-participation/domain/:domain/user/:user';

function about(
  { domain, user }: { domain: string; user: string },
  answer: (person: Person) => unknown,
) {
  // An unknown user is answered with a 400 and a message, and `answer` doesn't run.
  const person = findPerson(`${domain}/${user}`);
  return person ? answer(person) : Response.json({ Message: 'No such user.' }, { status: 400 });
}

function presentSteps(person: Person) {
  // Removed steps are only hidden here. `stepsOf` still returns them, so the `workflow-detail`
  // route can describe a step after its removal.
  return stepsOf(person).filter((step) => !removedStepsOf(person).has(step.workflowDetailID));
}

export default [
  route('GET', base, ({ params }) => about(params, presentSteps)),
  route('GET', `${base}/search/:text`, ({ params }) =>
    about(params, (person) =>
      presentSteps(person).filter(({ name, description }) =>
        `${name}\n${description}`.toLowerCase().includes(params.text.trim().toLowerCase()),
      ),
    ),
  ),
  route('POST', `${base}/workflow-detail`, ({ params, body }) =>
    about(params, (person) =>
      stepsOf(person).filter((step) => (body as number[]).includes(step.workflowDetailID)),
    ),
  ),
  route('POST', `${base}/remove`, (call) =>
    about(call.params, (target) => {
      const { justification, updateTime, workflows, isAdmin } = call.body as Removal;
      // Reduced to IDs, so that the request stores references and not the step data sent by the
      // client.
      const steps = workflows.map(({ workflowDetailID }) => ({ workflowDetailID }));
      return lifecycleAction(call, {
        target,
        isDirect: isAdmin,
        jobType: JobType.WORKFLOW_PARTICIPATION,
        row: {
          type: RequestType.WORKFLOW_PARTICIPATION,
          vondRequestType: RequestKind.WorkflowParticipation,
          typeFriendlyName: 'Remove Workflow Participation',
          justification,
          ...(updateTime && { effectiveDate: updateTime }),
        },
        details: { changes: { workflowParticipationRemoval: steps } },
        // Passed as a function, so the steps are not yet removed when the request is put together
        // here.
        effect: () => removeFromSteps(target, steps),
      });
    }),
  ),
];
