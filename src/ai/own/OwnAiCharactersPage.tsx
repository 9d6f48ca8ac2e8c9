import { usePageLoad } from '~/navigation/usePageLoad'
import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { StatusView } from '~/ui/feedback/StatusView'
import { showToast } from '~/ui/feedback/toast'
import { PullToRefresh } from '~/ui/lists/PullToRefresh'
import { Icon } from '~/ui/pictures/Icon'
import { AiMyListData } from '../models/AiHallRobot'
import { openAiCreate } from '../public'
import { OwnAiCharacterRow } from './OwnAiCharacterRow'
import { ownAiCharacters } from './OwnAiCharacters'
import css from './OwnAiCharactersPage.module.css'

/** The companions that the user has made, and how many more they may make. */
export default function OwnAiCharactersPage() {
  const [state, characters] = usePageLoad(() => ownAiCharacters(), null)
  const { robotList, maxRobotCnt, ruleInfo } = state.data ?? AiMyListData.missing
  const create = () => {
    // The service would refuse one more only after its maker has filled in the whole form.
    if (maxRobotCnt > 0 && robotList.length >= maxRobotCnt) showToast(`最多创建${maxRobotCnt}个人物`)
    else void openAiCreate()
  }
  const showRules = () =>
    showConfirmDialog(<p className={css.ruleText}>{ruleInfo.trim() || '暂无说明'}</p>, {
      title: '创建说明',
      confirmText: '知道了',
      showCancel: false,
    })

  return (
    <main className={css.page}>
      <NavBar
        title={`我的创建（${robotList.length}/${maxRobotCnt}）`}
        actions={
          <button type="button" className={css.rules} aria-label="创建说明" onClick={() => void showRules()}>
            <Icon name="info" size={22} />
          </button>
        }
      />
      {state.phase === 'error' ? (
        <StatusView kind="error" error={state.error} onButton={() => characters.refresh()} />
      ) : state.phase !== 'data' ? (
        <StatusView kind="loading" />
      ) : (
        <PullToRefresh className={css.list} onRefresh={() => characters.pull()}>
          {robotList.length === 0 ? (
            <StatusView kind="empty" message="暂未创建AI人物" />
          ) : (
            <ul className={css.rows}>
              {robotList.map((robot) => (
                <OwnAiCharacterRow key={robot.robotId} robot={robot} />
              ))}
            </ul>
          )}
        </PullToRefresh>
      )}
      <Button className={css.create} onClick={create}>
        <Icon name="add" size={18} />
        创建人物
      </Button>
    </main>
  )
}
