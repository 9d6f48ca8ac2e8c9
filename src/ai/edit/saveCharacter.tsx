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
 * Saves the character. `saved` is called once the service has taken it. The user can chat with a new companion at once;
 * the page then stays below the chat.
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

/**
 * Saves the character. Gives the id of a new companion, and 0 for one that was changed. A new companion is made even if
 * the user leaves the page meanwhile.
 */
async function send(form: AiCharacterForm): Promise<number> {
  try {
    if (form.robotId === 0) {
      form.set({ attemptId: form.state.attemptId || randomId() })
      const { robotId } = await aiRobotApi.create(form.toRequestMap())
      // A user who comes back to the page and creates again wants another companion.
      form.set({ attemptId: '' })
      return robotId
    }
    await aiRobotApi.edit(form.toRequestMap())
    return 0
  } finally {
    // The list is loaded after a failure too: the service may have saved the character, and only its answer was lost.
    void ownAiCharacters().reloadChanged()
  }
}
