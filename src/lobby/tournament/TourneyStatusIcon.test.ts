// @vitest-environment happy-dom
import { afterEach, beforeAll, expect, it, vi } from 'vitest';
import { CompositeText } from '../../composite/component/CompositeText';
import { describeComponents, make, part, useScene } from '../../composite/testComposite';
import { openTexts } from '../../wording/testTexts';
import { TourneyStatusIcon } from './TourneyStatusIcon';

// The label of the text is bound to `$mainLabel`, one of the params that the icon assigns itself,
// so the test reads the result at the end of the whole path.
describeComponents(
  `<c id="status" class="TourneyStatusIcon">
    <params>
      <details type="object" property="true" optional="true"/>
      <schedule type="object" property="true" optional="true"/>
      <time type="object" optional="true"/>
      <timeStatesCount type="number" default="10"/>
      <mainLabel type="string" optional="true"/>
    </params>
    <build><Text name="main" dataLabel="$mainLabel"/></build>
    <layout empty="true"/>
  </c>`,
  { TourneyStatusIcon },
);

beforeAll(openTexts);
afterEach(() => void vi.useRealTimers());

it('the clock continues while nothing else changes', () => {
  vi.useFakeTimers();
  useScene();
  // Only the label matters here, so the text is never really drawn.
  vi.spyOn(CompositeText.prototype, 'redraw').mockReturnValue();
  const details = { exists: true, status: 'RUNNING', tournamentType: 'SITANDGO_TOURNAMENT' };
  const icon = make('status', { details, schedule: { exists: true, tournamentStart: Date.now() - 47_000 } });
  // The steps add up: the start is 47 s ago, then 52 s, then 47 + 5 + 128 = 180 s, which is shown
  // as 3 minutes. No param changes between the steps, so an icon that drew only on changes would
  // still say 47. Only the digits are kept, which makes the result independent of the wording.
  const times = [0, 5000, 128_000].map(time => {
    vi.advanceTimersByTime(time);
    return part(icon, 'main').label.replace(/\D+/g, '');
  });
  icon.destructor();
  expect(times).toEqual(['47', '52', '3']);
});
