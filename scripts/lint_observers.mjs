// The lint rule that has a component show anew what the functions that it was handed read.

/** These call the function that they are given at once, unlike a hook or what makes a handler. */
const callers = /^(map|flatMap|filter|find|some|every|toSorted|from|forEach|reduce)$/

const nameOf = (node) => node?.name ?? node?.property?.name ?? ''

/** The one that runs `node` when it is called itself, be it in a `map`. */
function functionAround({ parent }) {
  if (!parent || !/Function/.test(parent.type)) return parent && functionAround(parent)
  return callers.test(nameOf(parent.parent.callee)) ? functionAround(parent) : parent
}

function isPlainComponent({ id, parent }) {
  return /^[A-Z]/.test(nameOf(id ?? parent.id)) && nameOf(parent.callee) !== 'observer'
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

  return {
    CallExpression(node) {
      const called = callers.test(nameOf(node.callee)) ? node.arguments[0] : node.callee
      const isHanded = called?.type === 'Identifier' || called?.object?.name === 'props'
      const component = isHanded && receiverOf(called)
      if (!component || component !== functionAround(node) || !isPlainComponent(component)) return
      const name = sourceCode.getText(called)
      const message = `Wrap this component in observer(…): it must render anew when what ${name} reads changes.`
      context.report({ node, message })
    },
  }
}

export default { meta: { name: 'observers' }, rules: { calls: { create } } }
