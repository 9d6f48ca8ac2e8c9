import { useEffect, useState } from 'react'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { firstWishes, missingIn, type Wishes, wishesToSend } from './chosenWishes'
import css from './FateChooseView.module.css'
import { type ChooseType, fateApi, type MarriageChooseGroup } from './fateApi'
import { FateLoaded, FateStartButton } from './MarriagePageFrame'

interface Props {
  /** "Init" for the first answers, which must be complete; "Update" for changes. */
  chooseType: ChooseType
  /** Ends with the page or sheet that holds the view. */
  owner: AbortSignal
  onSubmitted: () => void
}

/** The questions about the person whom the user is looking for. */
export function FateChooseView({ chooseType, owner, onSubmitted }: Props) {
  const [choices] = useState(
    () => new AsyncNotifier((signal) => fateApi.fetchMarriageChoose({ chooseType }, { signal }), owner),
  )
  const state = useWatch(choices)
  useEffect(() => void choices.refresh(), [choices])
  return (
    <FateLoaded state={state} holder={choices}>
      {({ types }) => <Questions groups={types} {...{ chooseType, owner, onSubmitted }} />}
    </FateLoaded>
  )
}

function Questions({
  groups,
  chooseType,
  owner,
  onSubmitted,
}: Props & { groups: readonly MarriageChooseGroup[] }) {
  const [wishes, setWishes] = useState<Wishes>(() => firstWishes(groups))
  const needsAll = chooseType === 'Init'
  const [submit, submitting] = useGuarded(
    async () => {
      const missing = missingIn(wishes, needsAll)
      if (missing) return showToast(missing)
      await fateApi.submitMarriagePortray({ chooseType, ...wishesToSend(groups, wishes) })
      if (!owner.aborted) onSubmitted()
    },
    (error) => tellFailure(error, '提交失败，请稍后重试'),
  )
  return (
    <>
      <div className={css.groups}>
        {groups.map(({ desc, detailList }, place) => (
          <section key={place} className={css.group}>
            <h2 className={css.question}>{desc}</h2>
            <div className={css.options}>
              {detailList.map(({ detailCode, detailDesc }) => (
                <button
                  type="button"
                  key={detailCode}
                  className={css.option}
                  aria-pressed={wishes[place] === detailCode}
                  onClick={() => setWishes(wishes.with(place, detailCode))}
                >
                  {detailDesc}
                </button>
              ))}
            </div>
          </section>
        ))}
      </div>
      <footer className={css.foot}>
        {needsAll && <p className={css.hint}>完成意向选择即可开始测算</p>}
        <FateStartButton busy={submitting} onTap={() => void submit()}>
          开始匹配
        </FateStartButton>
      </footer>
    </>
  )
}
