// Every item as { kind, id, rarity, isDefault }.
var AllItems = idsOf(Items).flatMap((kind) =>
  idsOf(Items[kind].rarity).map((id) => ({
    kind,
    id,
    rarity: Items[kind].rarity[id],
    isDefault: Items[kind].defaults.includes(id),
  })),
);

// What banners and the weekly offer draw from.
var PrizeItems = AllItems.filter((item) => !item.isDefault && ItemRules.prizeKinds.includes(item.kind));

function ownsItem(progress, kind, id) {
  return Items[kind].defaults.includes(id) || (progress.Customizations[kind] ?? []).includes(id);
}

function describeItem(kind, id) {
  const { table, rarity, defaults } = Items[kind];
  if (!(id in rarity)) throw new Error(`There is no ${table} ${id}.`);
  return { id, image: `${table}/${id}`, rarity: rarity[id], alias: `${table}_${id}`, isDefault: defaults.includes(id) };
}

function getAllEmoji() {
  return idsOf(Items[Kind.Emoji].rarity);
}

function getEmojiById(id) {
  const emoji = describeItem(Kind.Emoji, id);
  // Its picture moves by itself.
  return { ...emoji, animation: emoji.image };
}

function getAllTaunts() {
  return idsOf(Items[Kind.Taunt].rarity);
}

function getTauntById(id) {
  return describeItem(Kind.Taunt, id);
}

// The class is also the alias of the toy's name. The picture is rendered from the toy itself.
function getPickupSkinById(id) {
  const toy = Math.floor(id / ItemRules.skinsPerToy);
  return { ...describeItem(Kind.Skin, id), image: `pickup/${id}`, class: `toy_${ItemRules.toys[toy]}`, pickup: toy };
}

function getAllPickupSkins() {
  const classes = {};
  for (const id of idsOf(Items[Kind.Skin].rarity)) {
    (classes[getPickupSkinById(id).class] ??= []).push(id);
  }
  return classes;
}

// An id that the table lacks shows the default: bots and strangers may wear anything.
function getProfilePreview({ Type, ID }) {
  const { rarity, defaults, colors } = Items[Type];
  const item = describeItem(Type, ID in rarity ? ID : defaults[0]);
  const pair = colors[item.id];
  const DOWNWARDS = 1;
  return {
    Color: null,
    Image: item.image,
    Gradient: { ...Look.gradient(pair), type: DOWNWARDS },
    Alias: Look.text(item.alias),
  };
}

function getAllProfileItems(kind) {
  return idsOf(Items[kind].rarity);
}

function getProfilePreviewArray({ Type, IDs }) {
  return IDs.map((ID) => getProfilePreview({ Type, ID }));
}

function getProfileCustomizationInfo({ Type, ID }) {
  const preview = getProfilePreview({ Type, ID });
  return { ...preview, AvatarFrame: Type === Kind.Frame ? preview.Image : null, Decor: null };
}
