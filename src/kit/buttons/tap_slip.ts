/**
 * In logical pixels: so far a hasty finger slides during a tap. What can be tapped and dragged moves only beyond
 * that.
 */
export const tapSlip = 12
