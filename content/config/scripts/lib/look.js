// Labels, colours and gradients in the shapes that the menus read.

// The menus' own colours, as in views/palette.json.
var Colors = {
  paper: "#fffdf5", ink: "#1c1b4a", night: "#25246b", dusk: "#3a3a9c", mist: "#a9b4f5",
  sun: "#ffd83d", sunLow: "#ffa51f", grass: "#7df07a", grassLow: "#22c063", sky: "#6fd6ff", skyLow: "#2a8bff",
  berry: "#ff8ab8", berryLow: "#f53b77", grape: "#c79bff", grapeLow: "#8148f5",
};

var Look = {
  // A light and a deep colour that go together.
  sun: [Colors.sun, Colors.sunLow],
  grass: [Colors.grass, Colors.grassLow],
  sky: [Colors.sky, Colors.skyLow],
  berry: [Colors.berry, Colors.berryLow],
  grape: [Colors.grape, Colors.grapeLow],
  dusk: [Colors.mist, Colors.dusk],

  gradient: (colors) => ({
    type: 0,
    colors: colors.map((color, i) => ({ color, position: i / (colors.length - 1) })),
    alpha: null,
  }),

  // A translated text with `values` in the places of {0}, {1} and so on.
  text: (alias, ...values) => ({
    isAlias: true,
    value: alias,
    placeholders: values.map((value) => ({ Value: String(value), Type: 1 })),
  }),

  label: (alias, color = Colors.paper) => ({ alias, color }),

  popup: (alias, image, bgImage = "popup/background") => ({
    title: `${alias}_title`,
    description: `${alias}_text`,
    visualPreset: { image, bgImage, imageOffset: null, imageResolution: null },
    leftButtonAlias: null,
    rightButtonAlias: `${alias}_button`,
    url: null,
    ruUrl: null,
  }),
};
