import { type ComponentType, useEffect, useState } from 'react'
import { QorLoadView } from '../common/load/qor_load_view'
import { QorSafeStack } from '../common/page/qor_safe_stack'
import { useLayer } from '../kit/navigation/zv_navigator_view'
import { NextScreens } from '../kit/navigation/next_screens'
import { QorRouter } from '../kit/navigation/qor_router'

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
    Page ??= await load()
  }

  function LazyPage(props: P) {
    const [status, setStatus] = useState<'fetching' | 'ready' | 'failed'>('fetching')
    useEffect(() => {
      if (status !== 'fetching') return
      fetchCode().then(
        () => setStatus('ready'),
        () => setStatus('failed'),
      )
    }, [status])
    if (Page) {
      return (
        <NextScreens value={fetchNext}>
          <Page {...props} />
        </NextScreens>
      )
    }
    return <WaitingPage retry={status === 'failed' ? () => setStatus('fetching') : undefined} />
  }

  return Object.assign(LazyPage, { fetchCode })
}

/** Stands where the screen will be. With `retry`, its code could not be fetched. */
function WaitingPage({ retry }: { retry: (() => void) | undefined }) {
  const isFirst = QorRouter.isAboveHome(useLayer())
  return (
    <QorSafeStack
      title=""
      leading={isFirst ? <></> : undefined}
      onWillPop={isFirst ? () => {} : undefined}
    >
      <QorLoadView retry={retry} />
    </QorSafeStack>
  )
}
