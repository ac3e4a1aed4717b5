import { observer } from 'mobx-react-lite'
import { CommonTextMenuBtn } from '../../common/pickers/common_text_menu_btn'
import { classDisplayName, type UserClassBean } from './model/user_class_bean'

interface ClassSwitchProps {
  classes: readonly UserClassBean[]
  page: { readonly index: number; selectClass(index: number): void }
}

/** In the top bar: the class that a screen shows, and the menu of the others. */
export const ClassSwitch = observer(function ClassSwitch({ classes, page }: ClassSwitchProps) {
  return (
    <CommonTextMenuBtn
      dataSource={classes.map(classDisplayName)}
      selectedIndex={page.index}
      onSelected={(index) => page.selectClass(index)}
    />
  )
})
