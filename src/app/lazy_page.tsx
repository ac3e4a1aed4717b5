import { type ComponentType, useEffect, useState } from 'react'
import { QorLoadView } from '../common/load/qor_load_view'
import { QorSafeStack } from '../common/page/qor_safe_stack'
import { hasUnsentWork } from '../kit/life/unsent_work'
import { useLayer } from '../kit/navigation/zv_navigator_view'
import { NextScreens } from '../kit/navigation/next_screens'
import { QorRouter } from '../kit/navigation/qor_router'
import { isOutdated, openAnew, startAnew, toldByScreen } from './new_build'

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
    Page ??= await load().catch(toldByScreen)
  }

  function LazyPage(props: P) {
    const [status, setStatus] = useState<'fetching' | 'ready' | 'failed' | 'outdated'>('fetching')
    useEffect(() => {
      if (status !== 'fetching') return
      fetchCode().then(
        () => setStatus('ready'),
        async () => setStatus((await isOutdated()) ? 'outdated' : 'failed'),
      )
    }, [status])
    if (Page) {
      return (
        <NextScreens value={fetchNext}>
          <Page {...props} />
        </NextScreens>
      )
    }
    const retry = status === 'failed' ? () => setStatus('fetching') : undefined
    return <WaitingPage retry={retry} isOutdated={status === 'outdated'} />
  }

  return Object.assign(LazyPage, { fetchCode })
}

interface WaitingPageProps {
  /** Given when the code could not be fetched. */
  retry: (() => void) | undefined
  /** The server no longer has it. */
  isOutdated: boolean
}

/** Stands where the screen will be. */
function WaitingPage({ retry, isOutdated }: WaitingPageProps) {
  const layer = useLayer()
  const isFirst = QorRouter.isAboveHome(layer)
  return (
    <QorSafeStack
      title=""
      leading={isFirst ? <></> : undefined}
      onWillPop={isFirst ? () => {} : undefined}
    >
      {isOutdated ? (
        <NewBuildNotice goBack={isFirst ? undefined : () => layer.close()} />
      ) : (
        <QorLoadView retry={retry} />
      )}
    </QorSafeStack>
  )
}

/** What lies unsent on the screens below comes first. */
function NewBuildNotice({ goBack }: { goBack: (() => void) | undefined }) {
  if (goBack && hasUnsentWork()) {
    const tip = '应用已更新，请先返回并提交未完成的内容'
    return <QorLoadView tip={tip} retryTitle="返回" retry={goBack} />
  }
  return <QorLoadView tip={openAnew} retryTitle="重新打开" retry={startAnew} />
}
