// What players wear and show, by kind and id. An item's name is `<table>_<id>` and its picture `<table>/<id>`.
var Items = {
  [Kind.Avatar]: {
    table: "avatar",
    defaults: [1],
    // 1 to 10 show the heroes.
    rarity: { 1: 1, 2: 1, 3: 1, 4: 2, 5: 2, 6: 2, 7: 3, 8: 4, 9: 3, 10: 4, 11: 1, 12: 1, 13: 2, 14: 2, 15: 3, 16: 4 },
    // What lies behind the face.
    colors: {
      1: Look.sky, 2: Look.sun, 3: Look.berry, 4: Look.grass, 5: Look.sun, 6: Look.grape, 7: Look.sky, 8: Look.berry,
      9: Look.grass, 10: Look.grape, 11: Look.sky, 12: Look.berry, 13: Look.grass, 14: [Colors.grapeLow, Colors.night],
      15: Look.grape, 16: Look.berry,
    },
  },
  [Kind.Frame]: {
    table: "frame",
    defaults: [1],
    rarity: { 1: 1, 2: 1, 3: 1, 4: 2, 5: 2, 6: 3, 7: 3, 8: 4 },
    colors: {
      1: Look.dusk, 2: Look.grass, 3: Look.sky, 4: Look.berry,
      5: ["#ffe2a8", "#c4713a"], 6: Look.grape, 7: ["#38f0e0", "#ff4fa3"], 8: Look.sun,
    },
  },
  [Kind.Background]: {
    table: "background",
    defaults: [1],
    rarity: { 1: 1, 2: 1, 3: 1, 4: 2, 5: 2, 6: 3, 7: 3, 8: 4 },
    colors: {
      1: Look.sky, 2: Look.grass, 3: ["#b8f3ff", "#15879a"], 4: Look.berry,
      5: ["#ffc79a", "#ff4a38"], 6: [Colors.grapeLow, Colors.night], 7: ["#38f0e0", "#8b46e0"], 8: Look.sun,
    },
  },
  // Ten times the `Number` of the toy in content/items, plus 0 to 4. These ids reach the match as they are.
  [Kind.Skin]: {
    table: "skin",
    defaults: [10, 20, 200, 210, 300],
    rarity: {
      10: 1, 11: 1, 12: 2, 13: 3, 14: 4,
      20: 1, 21: 1, 22: 2, 23: 3, 24: 4,
      200: 1, 201: 1, 202: 2, 203: 3, 204: 4,
      210: 1, 211: 1, 212: 2, 213: 3, 214: 4,
      300: 1, 301: 1, 302: 2, 303: 3, 304: 4,
    },
  },
  // Places in content/taunts.json.
  [Kind.Taunt]: { table: "taunt", defaults: [0], rarity: { 0: 1, 1: 3, 2: 1, 3: 2, 4: 2, 5: 4 } },
  [Kind.Emoji]: {
    table: "emoji",
    defaults: [1, 2, 3],
    rarity: { 1: 1, 2: 1, 3: 1, 4: 1, 5: 1, 6: 1, 7: 1, 8: 2, 9: 2, 10: 2, 11: 2, 12: 3, 13: 3, 14: 3, 15: 4, 16: 4 },
  },
};

var ItemRules = {
  // The files of content/items, by their `Number`.
  toys: { 1: "Mallet", 2: "Fish", 20: "CorkGun", 21: "BubbleCannon", 30: "CreamPie" },
  skinsPerToy: 10,
  wheelSize: 8,
  // An item that is owned already becomes this many token shards, times its rarity.
  shardsForDuplicate: 2,
  // A loot holds at most four kinds of item, so whatever is paid out in bulk keeps to these.
  prizeKinds: [Kind.Avatar, Kind.Skin, Kind.Taunt, Kind.Emoji],
};
