import './zv_switch.css'

/** It shows `isOn` until its owner changes that. */
export function ZVSwitch(props: { name: string; isOn: boolean; toggle: () => void }) {
  return (
    <input
      type="checkbox"
      role="switch"
      aria-label={props.name}
      className="zv-switch"
      checked={props.isOn}
      onChange={props.toggle}
    />
  )
}
