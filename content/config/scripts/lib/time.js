// Days, weeks and seasons count from one origin; no other date exists. Times are milliseconds since 1970, in UTC.

var Time = {
  originText: "2024-01-01T00:00:00Z",
  origin: 1704067200000,
  day: 24 * 60 * 60 * 1000,
  daysInWeek: 7,
  daysInSeason: 28,

  dayOf: (time) => Math.floor((time - Time.origin) / Time.day),
  // A clock may be set to a time before the origin. Nothing is on offer for weeks below 0.
  weekOf: (time) => Math.max(0, Math.floor(Time.dayOf(time) / Time.daysInWeek)),
  // Seasons count from 1, days and weeks from 0.
  seasonOf: (time) => Math.floor(Time.dayOf(time) / Time.daysInSeason) + 1,

  startOfDay: (day) => Time.origin + day * Time.day,
  startOfWeek: (week) => Time.startOfDay(week * Time.daysInWeek),
  startOfSeason: (season) => Time.startOfDay((season - 1) * Time.daysInSeason),

  daily: () => ({ Origin: Time.originText, Period: Time.day }),
};

// The row of a table that starts over at its end.
function inTurn(rows, index) {
  return rows[((index % rows.length) + rows.length) % rows.length];
}

// The whole numbers from first to last, both included.
function range(first, last) {
  return Array.from({ length: Math.max(0, last - first + 1) }, (_, i) => first + i);
}

// An object with one property for each key.
function mapOf(keys, valueOf) {
  return Object.fromEntries(keys.map((key) => [key, valueOf(key)]));
}

function idsOf(table) {
  return Object.keys(table).map(Number);
}
