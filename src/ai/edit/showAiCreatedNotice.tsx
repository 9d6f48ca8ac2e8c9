import { Button } from '~/ui/controls/Button'
import { openDialog } from '~/ui/dialogs/openDialog'
import { Icon } from '~/ui/pictures/Icon'
import css from './showAiCreatedNotice.module.css'

/** Says who can meet a new companion. Resolves with true, or with undefined when the user goes back. */
export const showAiCreatedNotice = (signal: AbortSignal): Promise<boolean | undefined> =>
  openDialog<boolean>(
    (close) => (
      <div className={css.card}>
        <h2 className={css.title}>人物创建成功</h2>
        <p className={css.text}>
          人物未经过审核将处于<em>私密状态</em>
          ，仅创建者可聊天。审核通过后，别的用户也可与ta进行聊天
        </p>
        <Button wide onClick={() => close(true)}>
          好的
        </Button>
        <button type="button" className={css.close} aria-label="关闭" onClick={() => close(true)}>
          <Icon name="close" size={22} />
        </button>
      </div>
    ),
    { label: '人物创建成功', dismissible: 'back key', signal },
  )
