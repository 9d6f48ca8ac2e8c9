import { AsyncNotifier } from '~/core/AsyncNotifier'
import { usePageLoad } from '~/navigation/usePageLoad'
import { TitledPage } from '~/ui/controls/TitledPage'
import { StatusView } from '~/ui/feedback/StatusView'
import { AiCharacterEditor } from './AiCharacterEditor'
import { loadCharacterChoices } from './loadCharacterChoices'

/** Lets the user make a companion in three steps, or change the companion with this id. */
export default function AiCharacterEditPage({ robotId }: { robotId: number }) {
  const [{ phase, data, error }, choices] = usePageLoad(
    (page) => new AsyncNotifier((signal) => loadCharacterChoices(robotId, signal), page),
    null,
  )
  return (
    <TitledPage grey clear title={robotId > 0 ? '编辑人物' : '创建人物'}>
      {data ? (
        <AiCharacterEditor choices={data} />
      ) : phase === 'error' ? (
        <StatusView kind="error" error={error} onButton={() => choices.refresh()} />
      ) : (
        <StatusView kind="loading" message="加载中.." />
      )}
    </TitledPage>
  )
}
