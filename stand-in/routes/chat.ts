/*
 * Holds chat conversations in memory and answers as the bot. A client opens a conversation, posts
 * activities to it and fetches new ones with a watermark. The bot's answer is stored during the
 * same request as the activity that it answers, so the next fetch can return both. These routes
 * identify a conversation by the ID in the path.
 */
import { answerTo, suggestions } from '../data/bot.ts';
import { openRoute } from '../router.ts';
import { state } from '../state.ts';

interface Activity {
  id: string;
  type: string;
  name?: string;
  text?: string;
}

const conversations = state(() => new Map<string, Activity[]>());

export default [
  // The response is a JSON string in quotes, like that of the real service.
  openRoute('GET', '/chat/api/webchat/token', () => crypto.randomUUID()),

  openRoute('POST', '/chat/directline/conversations', () => {
    const conversationId = crypto.randomUUID();
    conversations().set(conversationId, []);
    return Response.json(
      { conversationId, token: conversationId, expires_in: 1800 },
      { status: 201 },
    );
  }),
  openRoute('POST', '/chat/directline/tokens/refresh', ({ headers }) => ({
    token: headers.authorization?.replace('Bearer ', ''),
    expires_in: 1800,
  })),
  openRoute('GET', '/chat/directline/conversations/:id/activities', ({ params, query }) => {
    const all = conversations().get(params.id);
    if (!all) return new Response(null, { status: 404 });
    // The watermark is the number of activities that the client already has. With five stored and
    // a watermark of 3, it gets the last two and the new watermark 5. Without a watermark it gets
    // all of them.
    return { activities: all.slice(Number(query.watermark) || 0), watermark: String(all.length) };
  }),
  openRoute('POST', '/chat/directline/conversations/:id/activities', ({ params, body }) => {
    const all = conversations().get(params.id);
    if (!all) return new Response(null, { status: 404 });
    // Adds an activity and returns its ID, which ends in its position, starting at 0000000. The
    // type is only a default, but the conversation, time and ID replace those that were sent.
    const say = (activity: object) => {
      const id = `${params.id}|${String(all.length).padStart(7, '0')}`;
      const timestamp = new Date().toISOString();
      all.push({
        type: 'message',
        ...activity,
        conversation: { id: params.id },
        timestamp,
        id,
      } as Activity);
      return id;
    };
    const asked = body as Activity;
    // The user's activity must be stored first, because the bot's answer refers to its ID.
    const id = say(asked);
    const bot = { from: { id: 'bramble', name: 'Bramble', role: 'bot' }, replyToId: id };
    // Joining gets a greeting and a message gets an answer. Other activities are stored without a
    // reaction.
    if (asked.name === 'webchat/join') {
      const actions = suggestions.map((value) => ({ type: 'imBack', title: value, value }));
      say({
        ...bot,
        text: "Hello, I'm Bramble. What can I do for you?",
        suggestedActions: { actions },
      });
    } else if (asked.type === 'message') {
      say({ ...bot, text: answerTo(asked.text ?? '') });
    }
    return { id };
  }),

  openRoute('POST', '/rds/api/bramble-user-data', () => ({ success: true })),
];
