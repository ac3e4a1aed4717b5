import { makeAutoObservable, observableStruct } from 'mobx'
import { createContext } from 'react'
import type { Size } from './board_geometry'

/** How much of a board's lower right corner lies under something that stays there. */
export class FloatingCorner {
  size: Size = { width: 0, height: 0 }

  constructor() {
    makeAutoObservable(this, { size: observableStruct })
  }

  setSize(size: Size): void {
    this.size = size
  }
}

/** The boards in a frame ask it by themselves. Elsewhere nothing lies over them. */
export const FloatingCornerContext = createContext(new FloatingCorner())
