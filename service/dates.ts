const AHEAD = 8 * 3_600_000

/** Writes a time as the service tells it, such as "2027-04-01 00:05:00": China's, without its zone. */
export const timeText = (time: number): string =>
  new Date(time + AHEAD).toISOString().slice(0, 19).replace('T', ' ')

/** The day of a time, such as "2027-04-01". The service counts its days in China, wherever it runs. */
export const dayOf = (time: number): string => timeText(time).slice(0, 10)
