import { openChat } from '~/chat/public'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import type { AiMyRobot } from '../models/AiHallRobot'
import { openAiCreate } from '../public'
import css from './OwnAiCharacterRow.module.css'
import { ownAiCharacters } from './OwnAiCharacters'

/** A companion that the user has made, with buttons to chat with it, change it and delete it. */
export function OwnAiCharacterRow({ robot }: { robot: AiMyRobot }) {
  const { robotId, nickName, headPic, robotStatus, chatCount } = robot
  const isPublic = robotStatus === 'Public'
  const chat = () => openChat(String(robotId), { nickname: nickName })
  const [remove, removing] = useGuarded(
    async () => {
      const sure = await showConfirmDialog('删除后不可恢复，是否继续？', {
        title: '删除人物',
        confirmText: '删除',
      })
      if (!sure) return
      await ownAiCharacters().deleteCharacter(robotId)
      showToast('删除成功')
    },
    (error) => tellFailure(error, '删除失败'),
  )
  const showMenu = () =>
    showActionSheet(
      [
        { text: '去聊天', action: chat },
        { text: '编辑', action: () => openAiCreate(robotId) },
        { text: '删除', action: remove, highlighted: true },
      ],
      { showCancel: true },
    )

  return (
    <li className={css.row} aria-busy={removing}>
      <AvatarView url={headPic} size={56} />
      <div className={css.texts}>
        <div className={css.line}>
          <button type="button" className={css.name} onClick={() => void chat()}>
            {nickName}
          </button>
          <span className={isPublic ? css.public : css.private}>{isPublic ? '公开' : '私密'}</span>
        </div>
        <p className={css.talks}>{chatCount < 1 ? '还没有聊天记录' : `${chatCount}次聊过`}</p>
      </div>
      <button
        type="button"
        className={css.menu}
        aria-label={`${nickName}的更多操作`}
        disabled={removing}
        onClick={() => void showMenu()}
      >
        <Icon name="more" size={22} />
      </button>
    </li>
  )
}
