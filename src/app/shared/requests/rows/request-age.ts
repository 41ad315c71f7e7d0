const DAY = 86_400_000;

/**
 * Returns the age of a date as text, such as "2 days ago". Each unit is calculated from the rounded
 * value of a smaller one: days from hours, for example, and both months and years from days.
 */
export function convertToDateAgo(date: string, now = Date.now()) {
  const seconds = Math.round(Math.abs(now - Date.parse(date)) / 1000);
  const minutes = Math.round(seconds / 60);
  const hours = Math.round(minutes / 60);
  const days = Math.round(hours / 24);
  const months = Math.round(days / 30.416);
  const years = Math.round(days / 365);

  if (Number.isNaN(seconds)) return '';
  if (seconds <= 45) return 'a few seconds ago';
  if (seconds <= 60) return 'a minute ago';
  if (minutes <= 59) return `${minutes} minutes ago`;
  if (minutes <= 90) return 'an hour ago';
  if (hours <= 22) return `${hours} hours ago`;
  if (hours <= 36) return '1 day ago';
  if (days <= 30) return `${days} days ago`;
  if (months < 2) return 'a month ago';
  if (months < 15) return `${months} months ago`;
  if (months < 23) return 'a year ago';
  return `${years} years ago`;
}

/**
 * Returns the color for the age of a request, from "success" for new requests to "danger" for old
 * ones.
 */
export function ageColor(date: string, now = Date.now()) {
  const days = Math.ceil(Math.abs(now - Date.parse(date)) / DAY);
  if (days >= 7) return 'danger';
  return days >= 3 ? 'warning' : 'success';
}
