import type { Channel } from './Channel'

/** Writes errors to the console, since there is no crash-report service here. */
export const crashReport: Channel = () => ({
  init: () => null,
  setUserId: () => null,
  postCatchedException: ({ crash_type, crash_message, crash_detail }) =>
    console.error(`${crash_type}: ${crash_message}\n${crash_detail}`),
})
