import { openAgreement } from '~/account/agreements'
import { textLength } from '~/core/characters'
import { currentEdition } from '~/core/editions'
import { openImagePreview } from '~/media/public'
import { usePage } from '~/navigation/usePage'
import { platform } from '~/platform/current'
import { openReportRecord } from '~/settings/public'
import { Button } from '~/ui/controls/Button'
import { TextField } from '~/ui/controls/TextField'
import { TitledPage } from '~/ui/controls/TitledPage'
import { StatusView } from '~/ui/feedback/StatusView'
import { useFocusAmongTiles } from '~/ui/lists/useFocusAmongTiles'
import { useRemoval } from '~/ui/lists/useRemoval'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { MAX_PICTURES } from './ReportFormNotifier'
import css from './ReportSubmitPage.module.css'
import { useReportForm } from './useReportForm'

const MAX_DETAIL = 200

interface Props {
  userId: number
  initialReportType: string | null
  initialDetail: string | null
}

/** The page where the user reports a person to the service. */
export default function ReportSubmitPage({ userId, initialReportType, initialDetail }: Props) {
  const { signal } = usePage()
  const { form, submit, submitting, leave, addPictures, chooseEvidence } = useReportForm({
    userId,
    type: initialReportType ?? '',
    detail: initialDetail ?? '',
  })
  const { types, hasFailed, type, detail, pictures, evidence } = useWatch(form)
  const focusAmongPictures = useFocusAmongTiles()
  const removePicture = useRemoval((path: string) => form.removePicture(path))

  return (
    <TitledPage title="举报" onBack={leave}>
      {types === null ? (
        <StatusView kind="loading" message="加载中.." />
      ) : (
        <div className={css.form}>
          <h2 className={css.title}>举报类型</h2>
          {hasFailed ? (
            <Button kind="text" action={() => form.load()}>
              举报类型加载失败，点击重试
            </Button>
          ) : (
            types.length === 0 && <p className={css.note}>暂无可选举报类型</p>
          )}
          <div className={css.types}>
            {types.map(({ name, value }) => (
              <label key={value} className={css.type}>
                <input type="radio" checked={value === type} onChange={() => form.change({ type: value })} />
                {name}
              </label>
            ))}
          </div>

          <button type="button" className={css.evidence} onClick={chooseEvidence}>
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
          <div className={css.pictures} {...focusAmongPictures}>
            {pictures.map((path, index) => (
              <Picture
                key={path}
                path={path}
                onTap={() => void openImagePreview(pictures, { initialIndex: index })}
                onRemove={() => void removePicture(path)}
              />
            ))}
            {pictures.length < MAX_PICTURES && (
              <button type="button" className={css.add} onClick={addPictures}>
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
            onClick={submit}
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

interface PictureProps {
  path: string
  onTap: () => void
  onRemove: () => void
}

function Picture({ path, onTap, onRemove }: PictureProps) {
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
