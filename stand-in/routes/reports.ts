import { finishedReports } from '../data/finished-reports.ts';
import { route } from '../router.ts';

export default [
  route('GET', '/repsrv/Report/queue/download/:id', ({ params }) => {
    const report = finishedReports().get(Number(params.id));
    return report
      ? new Response(report.content, { headers: { 'content-type': report.type } })
      : new Response(null, { status: 404 });
  }),
];
