import { createContext, use, useEffect } from 'react'

/** Around a screen: fetches the code of those that users usually open from it. */
export const NextScreens = createContext<() => void>(() => {})

/** For the view that shows what was loaded: by the time that a row is tapped, its screen is there. */
export function useNextScreens(isLoaded: boolean): void {
  const fetchCode = use(NextScreens)
  useEffect(() => {
    if (isLoaded) requestIdleCallback(fetchCode)
  }, [isLoaded, fetchCode])
}
