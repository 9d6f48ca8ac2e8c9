import type { Channel } from './Channel'

/** Without a crash-report service the console is the place where a developer looks. */
export const crashReport: Channel = () => ({
  init: () => null,
  setUserId: () => null,
  postCatchedException: ({ crash_type, crash_message, crash_detail }) =>
    console.error(`${crash_type}: ${crash_message}\n${crash_detail}`),
})
