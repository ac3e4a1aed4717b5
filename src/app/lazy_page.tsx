import { type ComponentType, useEffect, useState } from 'react'
import { QorLoadView } from '../common/load/qor_load_view'
import { QorSafeStack } from '../common/page/qor_safe_stack'
import { quietly } from '../host/services/lazy_service'
import { hasUnsentWork } from '../kit/life/unsent_work'
import { useLayer } from '../kit/navigation/zv_navigator_view'
import { NextScreens } from '../kit/navigation/next_screens'
import { QorRouter } from '../kit/navigation/qor_router'
import { startAnew, startReasons, whyMissing } from './new_build'

type Status = 'fetching' | 'ready' | 'failed' | 'outdated' | 'spoilt'

/**
 * A screen whose code is fetched when it is first opened, or ahead of time with `fetchCode`. Code
 * that is there already shows at once. `fetchNext`: what the user probably opens from there.
 */
export function lazyPage<P extends object>(
  load: () => Promise<ComponentType<P>>,
  fetchNext = () => {},
) {
  let Page: ComponentType<P> | undefined
  const fetchCode = async () => {
    Page ??= await load().catch(quietly)
  }

  const hasCome = () =>
    fetchCode().then(
      () => true,
      () => false,
    )
  const outcome = async (): Promise<Status> => {
    if (await hasCome()) return 'ready'
    const reason = await whyMissing(hasCome)
    return Page ? 'ready' : reason
  }

  function LazyPage(props: P) {
    const [status, setStatus] = useState<Status>('fetching')
    useEffect(() => {
      if (status === 'fetching') void outcome().then(setStatus)
    }, [status])
    if (Page) {
      return (
        <NextScreens value={fetchNext}>
          <Page {...props} />
        </NextScreens>
      )
    }
    const retry = status === 'failed' ? () => setStatus('fetching') : undefined
    return <WaitingPage retry={retry} startReason={startReasons[status]} />
  }

  return Object.assign(LazyPage, { fetchCode })
}

interface WaitingPageProps {
  /** Given when the code could not be fetched. */
  retry: (() => void) | undefined
  startReason: string | undefined
}

/** Stands where the screen will be. */
function WaitingPage({ retry, startReason }: WaitingPageProps) {
  const layer = useLayer()
  const isFirst = QorRouter.isAboveHome(layer)
  return (
    <QorSafeStack
      title=""
      leading={isFirst ? <></> : undefined}
      onWillPop={isFirst ? () => {} : undefined}
    >
      {startReason ? (
        <NewStartNotice reason={startReason} goBack={isFirst ? undefined : () => layer.close()} />
      ) : (
        <QorLoadView retry={retry} />
      )}
    </QorSafeStack>
  )
}

/** What lies unsent on the screens below comes first. */
function NewStartNotice({ reason, goBack }: { reason: string; goBack: (() => void) | undefined }) {
  if (goBack && hasUnsentWork()) {
    const tip = `${reason}，请先返回并提交未完成的内容`
    return <QorLoadView tip={tip} retryTitle="返回" retry={goBack} />
  }
  return <QorLoadView tip={`${reason}，请重新打开`} retryTitle="重新打开" retry={startAnew} />
}
