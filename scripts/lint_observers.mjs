// The lint rule that has a component show anew what the functions that it was handed read.

/** These call the function that they are given at once, unlike a hook or what makes a handler. */
const callers = /^(map|flatMap|filter|find|some|every|toSorted|from)$/

const isCall = (node) => node.type === 'CallExpression'
const nameOf = ({ name, property }) => name ?? property?.name ?? ''
const functionAround = ({ parent }) =>
  !parent || /Function/.test(parent.type) ? parent : functionAround(parent)

function isPlainComponent({ id, parent }) {
  const isObserver = isCall(parent) && nameOf(parent.callee) === 'observer'
  return !isObserver && /^[A-Z]/.test((id ?? parent.id)?.name)
}

function create(context) {
  const { sourceCode } = context

  /** The function that was handed `value`, by itself or in its props. */
  const receiverOf = (value) => {
    if (value?.type !== 'Identifier') return value?.object && receiverOf(value.object)
    const { references } = sourceCode.getScope(value)
    const variable = references.find(({ identifier }) => identifier === value)?.resolved
    const { type, node } = variable?.defs[0] ?? {}
    return type === 'Variable' ? receiverOf(node.init) : type === 'Parameter' && node
  }

  /** Where a function inside a component is called, other than by an event. */
  const callsOf = (inner) => {
    if (isCall(inner.parent)) return callers.test(nameOf(inner.parent.callee)) ? [inner.parent] : []
    const [named] = sourceCode.getDeclaredVariables(inner.id ? inner : inner.parent)
    const uses = named?.references.map(({ identifier }) => identifier.parent) ?? []
    return uses.filter(isCall)
  }

  const isRendered = (node, component, past = []) => {
    const inner = functionAround(node)
    if (!inner || inner === component || past.includes(inner)) return inner === component
    return callsOf(inner).some((call) => isRendered(call, component, [...past, inner]))
  }

  return {
    CallExpression(node) {
      const called = callers.test(nameOf(node.callee)) ? node.arguments[0] : node.callee
      const isHanded = called?.type === 'Identifier' || called?.object?.name === 'props'
      const component = isHanded && receiverOf(called)
      if (!component || !isPlainComponent(component) || !isRendered(node, component)) return
      const name = sourceCode.getText(called)
      const message = `Wrap this component in observer(…): what ${name} reads may change.`
      context.report({ node, message })
    },
  }
}

export default { meta: { name: 'observers' }, rules: { calls: { create } } }
