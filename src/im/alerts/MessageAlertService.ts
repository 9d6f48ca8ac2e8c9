import { readAlertSwitches } from '~/core/alertSwitches'
import { isForeground, teenagerModeState, wasBeforeUserCame } from '~/core/appState'
import { isInAnyCall } from '~/core/isInAnyCall'
import { withLimit } from '~/core/signals'
import { throttled } from '~/core/throttled'
import { perUser, userScope } from '~/core/userScope'
import { normalizeCdnUrl } from '~/net/cdn'
import { platform } from '~/platform/current'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import type { AudioPlayer } from '~/platform/Platform'
import { loadDrawable } from '~/ui/pictures/loadPicture'
import { imManager } from '../connection/IMManager'
import { parseImMessage } from '../decode/parseImMessage'
import { senderOf } from '../senderOf'
import { isHiddenConversation } from '../serviceAccounts'
import { isAiRobotUserId, isMyImUserId, myUserId } from '../userIds'
import { isOtherInFront } from './windowInFront'

/** The id of the one notification: each new message replaces it, and a tap tells whose conversation to open. */
export const MESSAGE_NOTIFICATION = 1
const VIBRATION_MS = 200
/** Pause between two alerts: a burst of messages sounds and vibrates once. */
const QUIET_MS = 1000
/** How long a notification waits for its picture: less than until the next one, which must not come before it. */
const PICTURE_MS = 900

/** Begins the payload of each notification, since the next user of the phone may tap on one that is left. */
const mine = () => `${myUserId()}/`

/** Whose conversation a tapped notification opens; empty when it opens none, or was another user's. */
export const conversationOf = (payload: string): string =>
  payload.startsWith(mine()) ? payload.slice(mine().length) : ''

let player: AudioPlayer | null = null
let lastAlert = Number.NEGATIVE_INFINITY

/**
 * Tells the user of a new message: by sound and vibration in the app, by a notification outside it. When several
 * windows are open, one of them does so.
 */
export function alertMessage(message: ImMessage): void {
  if (isWorthAnAlert(message)) alertNow(message).catch(logFailure)
}

const logFailure = (error: unknown) => log.error('新消息提醒失败: ', error)

/**
 * Whether a message has waited for the user, who finds it in the app. One that a lost line has held up meanwhile is as
 * new to them as any other.
 */
export const hasWaited = ({ offline, sentTime }: ImMessage): boolean => offline && wasBeforeUserCame(sentTime)

function isWorthAnAlert(message: ImMessage): boolean {
  const { direction, senderUserId, targetId } = message
  return (
    direction === 'receive' &&
    !hasWaited(message) &&
    !isHiddenConversation(senderUserId) &&
    !isMyImUserId(senderUserId) &&
    !isAiRobotUserId(senderUserId) &&
    !imManager.isDoNotDisturb(targetId) &&
    !teenagerModeState().state.enabled
  )
}

async function alertNow(message: ImMessage): Promise<void> {
  const { signal } = userScope
  const questions = [readAlertSwitches(), isOtherInFront(), isInAnyCall()] as const
  const [switches, isToldElsewhere, isTalking] = await Promise.all(questions)
  if (signal.aborted || isToldElsewhere) return
  if (!isForeground.state) {
    if (switches.outside && imManager.isFirstWindow) outside()(message)
    return
  }
  const now = performance.now()
  if (now - lastAlert < QUIET_MS) return
  lastAlert = now
  if (switches.vibrate) platform.vibration.vibrate(VIBRATION_MS)
  if (switches.inside && !isTalking) {
    player ??= platform.audio.createPlayer()
    await player.play('/assets/sounds/message.mp3')
  }
}

/** Shows messages outside the app. A burst shows its first and its last one, since the phone buzzes at each. */
const outside = perUser((signal) => {
  let newest: ImMessage
  const show = () => isForeground.state || notifyInBackground(newest).catch(logFailure)
  const showSoon = throttled(show, QUIET_MS, signal)
  return (message: ImMessage) => {
    newest = message
    showSoon()
  }
})

async function notifyInBackground(message: ImMessage): Promise<void> {
  const { signal } = userScope
  const parsed = parseImMessage(message)
  const { nickname, headPic } = await senderOf(parsed)
  const address = normalizeCdnUrl(headPic)
  // Whatever shows the notification decodes its picture, however large that is.
  const picture = await withLimit(PICTURE_MS, signal, () => loadDrawable(address)).then(
    () => address,
    () => '',
  )
  if (signal.aborted || isForeground.state) return
  await platform.notifications.show({
    id: MESSAGE_NOTIFICATION,
    title: nickname || '新消息',
    body: parsed.summary || '你收到一条新消息',
    picture,
    payload: `${mine()}${message.targetId}`,
  })
}
