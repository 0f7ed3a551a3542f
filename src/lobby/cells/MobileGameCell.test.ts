// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { describeComponents, make, useScene } from '../../composite/testComposite';
import { SimpleCall } from '../../core/events/SimpleCall';
import { RootContainer } from '../../display/objects/RootContainer';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { MobileGameCell } from './MobileGameCell';

// Declares the params that the cell fills. The picture takes its address from `titleImage`, so a
// new title image leads to a new picture.
describeComponents(
  `<c id="tile" class="MobileGameCell">
    <styles><ImageConfig id="picture"/></styles>
    <params>
      <data type="object" property="true" optional="true"/>
      <titleImage type="string" optional="true"/>
      <titlePictured type="boolean" default="false"/>
    </params>
    <build><Image name="picture" config="picture" url="$titleImage"/></build>
    <layout empty="true"/>
  </c>`,
  { MobileGameCell },
);

test("a title is shown as text until the operator's picture has loaded", () => {
  useScene();
  vi.spyOn(ClientAppearanceManager, 'getIconImageId').mockImplementation(tag => `icon of ${tag}`);
  vi.spyOn(SkinsManager, 'storeSkin').mockReturnValue();
  const pictures: (RootContainer & { valid: boolean })[] = [];
  // Collects each created picture and leaves it invalid, so the test decides when it has loaded.
  vi.spyOn(SkinsManager, 'createSkin').mockImplementation(() => {
    const picture = Object.assign(new RootContainer(), { valid: false, setSize() {} });
    pictures.push(picture);
    return picture as never;
  });
  const tile = make('tile', { data: { name: 'Oak', tags: ['&name_oak'] } });
  const pictured = () => tile.params.titlePictured;
  // The picture exists by now but isn't valid, so the title stays text.
  expect(pictured()).toBe(false);
  // Set before the event, because the cell's listener reads `valid` from the picture and not from
  // the event.
  pictures[0]!.valid = true;
  pictures[0]!.callEvent(SimpleCall.VALID, true);
  expect(pictured()).toBe(true);
  tile.data = { name: 'Elm', tags: ['&name_elm'] };
  // The second row creates another picture. It hasn't loaded, so the flag from the first one must
  // not remain.
  expect([pictures.length, pictured()]).toEqual([2, false]);
});
