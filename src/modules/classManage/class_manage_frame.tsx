/*
 * Puts the shared title bar around a class management screen and lets the status of the right
 * decide what stands below it: a loading view, a notice of refusal, or the content. The menu is
 * handed to the bar in all three cases.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { QorEmptyView } from '../../common/load/qor_empty_view'
import { QorLoadView } from '../../common/load/qor_load_view'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import type { ClassManageRight } from './class_manage_right'
import './class_manage_frame.css'

interface ClassManageFrameProps {
  right: ClassManageRight
  menu?: ReactNode
  /**
   * Created by the caller beforehand, but mounted only once the status is granted.
   */
  children: ReactNode
}

/** A screen that shows its content only to those who may manage classes. */
export const ClassManageFrame = observer(function ClassManageFrame(props: ClassManageFrameProps) {
  const { status } = props.right
  return (
    <QorSafeStack title="班级管理" menu={props.menu}>
      {status === 'checking' && <QorLoadView />}
      {status === 'refused' && <QorEmptyView tip="未开通当前模块权限" />}
      {status === 'granted' && <div className="class-manage-frame">{props.children}</div>}
    </QorSafeStack>
  )
})
