import { AsyncNotifier } from '~/core/AsyncNotifier'
import { push } from '~/navigation/navigation'
import { usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { openSheet } from '~/ui/dialogs/openDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { layers } from '~/ui/layers'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import css from './FateCalculatePage.module.css'
import { FateChooseView } from './FateChooseView'
import { fateApi, type MarriageHomeInfo } from './fateApi'
import { FateLoaded, FateStartButton, MarriagePageFrame } from './MarriagePageFrame'
import { sendMarriageResultPicture } from './sendMarriageResultPicture'

/** The first page of the fate calculation, which finds a person who fits the user. */
export default function FateCalculatePage() {
  const { signal } = usePage()
  const [state, home] = usePageLoad(
    (page) => new AsyncNotifier((load) => fateApi.fetchMarriageHome({}, { signal: load }), page),
    null,
  )
  const [start, calculating] = useGuarded(
    async ({ completeChoose }: MarriageHomeInfo) => {
      if (!completeChoose) {
        if (!(await push<true>('/fate-filter')) || signal.aborted) return
        void home.load()
      }
      const { here } = layers
      const result = await fateApi.calculateMarriage({}, { signal: here })
      here.throwIfAborted()
      void push('/fate-result', result)
      // Sent here, not by the result page, since that page may be opened again and again.
      void sendMarriageResultPicture(result)
    },
    (error) => tellFailure(error, '测算失败，请稍后重试', signal),
  )
  const changeWishes = async () => {
    if (await openWishes(signal)) await home.load()
  }
  return (
    <MarriagePageFrame>
      <FateLoaded state={state} holder={home}>
        {(info) => (
          <>
            <div className={css.column}>
              <Asset name="assets/images/marriage/bg_fate_calculate_2.webp" className={css.picture} />
              <p className={css.figures}>
                <b>{info.joinNum}</b>人参与测算，<b>{info.probability}</b>的人觉得准
              </p>
              <FateStartButton busy={calculating} onTap={() => void start(info)}>
                点击开始
              </FateStartButton>
            </div>
            <nav className={css.tabs}>
              {info.completeChoose && (
                <button type="button" onClick={() => void changeWishes()}>
                  心动要求
                </button>
              )}
              <button type="button" onClick={() => void push('/fate-history')}>
                匹配记录
              </button>
            </nav>
          </>
        )}
      </FateLoaded>
    </MarriagePageFrame>
  )
}

/** Opens the user's wishes in a sheet. Resolves with true once changed wishes have been saved. */
const openWishes = (page: AbortSignal) =>
  openSheet<true>(
    (close, closed) => (
      <div className={css.wishes}>
        <button type="button" className={css.close} aria-label="关闭" onClick={() => close()}>
          <Icon name="close" size={20} />
        </button>
        <FateChooseView chooseType="Update" owner={closed} onSubmitted={() => close(true)} />
      </div>
    ),
    { label: '心动要求', signal: page },
  )
