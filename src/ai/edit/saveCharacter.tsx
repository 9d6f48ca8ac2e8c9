import { openChat } from '~/chat/public'
import type { PageHandle } from '~/navigation/usePage'
import { randomId } from '~/platform/randomId'
import { showToast } from '~/ui/feedback/toast'
import { dismissKeyboard } from '~/ui/helpers/dismissKeyboard'
import { aiRobotApi } from '../aiRobotApi'
import { ownAiCharacters } from '../own/OwnAiCharacters'
import { type AiCharacterForm, LAST_STEP } from './AiCharacterForm'
import { showAiCreatedNotice } from './showAiCreatedNotice'

/**
 * Saves the character. A new one can be talked with at once: the page then stays below the chat. `saved` hears that the
 * service has taken it.
 */
export async function saveCharacter(
  form: AiCharacterForm,
  page: PageHandle,
  saved: () => void,
): Promise<void> {
  dismissKeyboard()
  if (!form.validate(LAST_STEP)) return
  const robotId = await send(form)
  if (page.signal.aborted) return
  saved()
  if (form.robotId > 0) showToast('编辑成功')
  const chats = robotId > 0 && (await showAiCreatedNotice(page.signal))
  if (page.signal.aborted) return
  if (chats) void openChat(String(robotId), { nickname: form.state.nickname.trim() })
  else page.pop(true)
}

/** Saves the character and gives its id. A new one is made even if the user leaves the page meanwhile. */
async function send(form: AiCharacterForm): Promise<number> {
  const request = form.toRequestMap()
  try {
    if (form.robotId === 0) {
      const { robotId } = await aiRobotApi.create(request)
      // Whoever comes back to the page and creates again wants another one.
      form.set({ attemptId: randomId() })
      return robotId
    }
    await aiRobotApi.edit(request)
    return 0
  } finally {
    // After a failure too: the service may have taken what it could not answer.
    void ownAiCharacters().reloadChanged()
  }
}
