import { type ReactNode, useEffect, useState } from 'react'
import { openAgreement } from '~/account/agreements'
import { openRealNameAuth } from '~/account/public'
import { currentEdition } from '~/core/editions'
import { openImagePreview } from '~/media/public'
import { useBack, usePage } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import { platform } from '~/platform/current'
import { openReportRecord } from '~/settings/public'
import { Button } from '~/ui/controls/Button'
import { TextField } from '~/ui/controls/TextField'
import { TitledPage } from '~/ui/controls/TitledPage'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { errorToMessage } from '~/ui/feedback/errors'
import { StatusView } from '~/ui/feedback/StatusView'
import { showToast } from '~/ui/feedback/toast'
import { textLength } from '~/ui/helpers/text'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { pickEvidence } from './pickEvidence'
import { MAX_PICTURES, ReportFormNotifier } from './ReportFormNotifier'
import css from './ReportSubmitPage.module.css'

const MAX_DETAIL = 200
const NAME_UNKNOWN = 1130

interface Props {
  userId: number
  initialReportType: string | null
  initialDetail: string | null
}

/** Reports somebody to the service. */
export default function ReportSubmitPage({ userId, initialReportType, initialDetail }: Props) {
  const { signal, pop } = usePage()
  const [form] = useState(
    () =>
      new ReportFormNotifier({ userId, type: initialReportType ?? '', detail: initialDetail ?? '' }, signal),
  )
  const { types, type, detail, pictures, evidence } = useWatch(form)
  useEffect(() => void form.load(), [form])

  const [submit, submitting] = useGuarded(async () => {
    try {
      await form.submit()
      if (signal.aborted) return
      showToast('举报成功')
      pop()
    } catch (error) {
      if (signal.aborted) return
      if (error instanceof ApiError && error.code === NAME_UNKNOWN) await askForName(signal)
      else showToast(`举报失败: ${errorToMessage(error)}`)
    }
  })
  const [leave] = useGuarded(async () => {
    const sure =
      !form.touched || (await showConfirmDialog('退出此次编辑？', { title: '', confirmText: '退出', signal }))
    if (sure) pop()
  })
  useBack(() => {
    void leave()
    return true
  })
  const [addPictures] = useGuarded(() => form.addPictures())
  const [chooseEvidence] = useGuarded(async () => {
    const chosen = await pickEvidence(userId, evidence, signal)
    if (chosen) form.change({ evidence: chosen })
  })

  return (
    <TitledPage title="举报" onBack={() => void leave()}>
      {types === null ? (
        <StatusView kind="loading" message="加载中.." />
      ) : (
        <div className={css.form}>
          <h2 className={css.title}>举报类型</h2>
          {types.length === 0 && <p className={css.note}>暂无可选举报类型</p>}
          <div className={css.types}>
            {types.map(({ name, value }) => (
              <label key={value} className={css.type}>
                <input type="radio" checked={value === type} onChange={() => form.change({ type: value })} />
                {name}
              </label>
            ))}
          </div>

          <button type="button" className={css.evidence} onClick={() => void chooseEvidence()}>
            <span className={css.title}>聊天证据(选填)</span>
            <span className={css.count}>{evidence.length}条聊天证据</span>
            <Icon name="forward" size={14} color="var(--color-text-faint)" />
          </button>
          <p className={css.note}>上传聊天记录有助于更快判定举报结果。</p>

          <div className={css.head}>
            <h2 className={css.title}>补充说明(必填)</h2>
            <span className={css.count}>
              {textLength(detail)}/{MAX_DETAIL}
            </span>
          </div>
          <TextField
            value={detail}
            onChange={(detail) => form.change({ detail })}
            maxLength={MAX_DETAIL}
            rows={4}
            label="补充说明"
            hint="简要说明举报事件的原因、并上传有效的举证图片，有助于快速处理您的举报"
            className={css.detail}
          />

          <p className={css.note}>请提供能证实举报的图片，最多3张，小于3MB。</p>
          <div className={css.pictures}>
            {pictures.map((path, index) => (
              <Picture
                key={path}
                path={path}
                onTap={() => void openImagePreview(pictures, { initialIndex: index })}
                onRemove={() => form.removePicture(path)}
              />
            ))}
            {pictures.length < MAX_PICTURES && (
              <button type="button" className={css.add} onClick={() => void addPictures()}>
                <span className={css.plus}>+</span>
                上传图片
              </button>
            )}
          </div>
          <button type="button" className={css.example} onClick={() => openAgreement(proofExample(), signal)}>
            举证示例
          </button>

          <Button
            wide
            height={49}
            className={css.submit}
            disabled={!type || !detail}
            busy={submitting}
            onClick={() => void submit()}
          >
            提交
          </Button>
          <Button kind="text" onClick={() => void openReportRecord()}>
            举报记录
          </Button>
        </div>
      )}
    </TitledPage>
  )
}

function Picture({
  path,
  onTap,
  onRemove,
}: {
  path: string
  onTap: () => void
  onRemove: () => void
}): ReactNode {
  return (
    <div className={css.picture}>
      <button type="button" aria-label="查看图片" onClick={onTap}>
        <img src={platform.files.url(path) ?? ''} alt="" />
      </button>
      <button type="button" className={css.remove} aria-label="删除图片" onClick={onRemove}>
        <Asset
          name="assets/images/dynamic_publish/icon_delete_01.png"
          width={20}
          height={20}
          fallback={<Icon name="close" size={16} />}
        />
      </button>
    </div>
  )
}

function proofExample() {
  const { urls, brand } = currentEdition()
  return { url: urls.web + brand.texts.reportProof, title: '举证示例' }
}

async function askForName(signal: AbortSignal): Promise<void> {
  const goes = await showConfirmDialog('举报需要实名认证，点击下方去认证立即进行认证', {
    title: '实名认证提醒',
    confirmText: '去认证',
    signal,
  })
  if (goes) void openRealNameAuth()
}
