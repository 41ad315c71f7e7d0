/** The first and the last day of a range, each at its local midnight. */
export interface DayRange {
  start: Date;
  end: Date;
}

/** Returns the period that covers all data in reports, from 1980 until today. */
export function allTime(today: Date): DayRange {
  const end = new Date(today.getFullYear(), today.getMonth(), today.getDate());
  return { start: new Date(1980, 0, 1), end };
}

/**
 * Returns the first and last day of a named range, or undefined for other names, such as "Custom".
 * The main server and the reporting server spell the names differently, for example "This Week" and
 * "ThisWeek". Weeks end on Sunday.
 */
export function namedRange(name: string, today: Date): DayRange | undefined {
  const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()];
  // Calculates with calendar days, because not every day has 24 hours.
  const days = (first: number, count: number) => ({
    start: new Date(year, month, first),
    end: new Date(year, month, first + count - 1),
  });
  const months = (first: number, count: number) => ({
    start: new Date(year, first, 1),
    end: new Date(year, first + count, 0),
  });
  const monday = day - ((today.getDay() + 6) % 7);
  const quarter = month - (month % 3);
  return new Map([
    ['All', allTime(today)],
    ['All_All', allTime(today)],
    ['Today', days(day, 1)],
    ['Yesterday', days(day - 1, 1)],
    ['ThisWeek', days(monday, 7)],
    ['LastWeek', days(monday - 7, 7)],
    ['ThisMonth', months(month, 1)],
    ['LastMonth', months(month - 1, 1)],
    ['ThisQuarter', months(quarter, 3)],
    ['LastQuarter', months(quarter - 3, 3)],
    ['ThisYear', months(0, 12)],
    ['LastYear', months(-12, 12)],
  ]).get(name.replace(' ', ''));
}
