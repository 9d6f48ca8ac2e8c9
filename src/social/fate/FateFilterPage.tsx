import { usePage } from '~/navigation/usePage'
import { FateChooseView } from './FateChooseView'
import { MarriagePageFrame } from './MarriagePageFrame'

/** Asks the user whom they are looking for. The page resolves with true once the answers are saved. */
export default function FateFilterPage() {
  const { signal, pop } = usePage()
  return (
    <MarriagePageFrame title="心动选择">
      <FateChooseView chooseType="Init" owner={signal} onSubmitted={() => pop(true)} />
    </MarriagePageFrame>
  )
}
