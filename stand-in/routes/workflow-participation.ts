import { findPerson } from '../data/people.ts';
import type { Person } from '../data/person.ts';
import { leftStepsOf, stepsOf } from '../data/workflow-steps.ts';
import { route } from '../router.ts';

const base = '/vond/api/workflow-participation/domain/:domain/user/:user';

function about(
  { domain, user }: { domain: string; user: string },
  answer: (person: Person) => unknown,
) {
  const person = findPerson(`${domain}/${user}`);
  return person ? answer(person) : Response.json({ Message: 'No such user.' }, { status: 400 });
}

function presentSteps(person: Person) {
  return stepsOf(person).filter((step) => !leftStepsOf(person).has(step.workflowDetailID));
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
];
