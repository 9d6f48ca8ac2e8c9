import { formatClockDuration } from '~/ui/helpers/text'

/** How long a call has lasted. */
export const formatCallTimer = formatClockDuration
