namespace Pexa.Common.Items.Systems;

/// <summary>Shows the item that each character holds.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[Before<TransformGroup>]
public sealed class ItemOnCharacterViewUpdateSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<ItemSkinVisualElement>();
        Require<ItemTableVisual>();
        Require<ItemCommonDataTable>();
        Require<SkinCollectEffectsStorage>();
        Require(
            _characters = Query()
                .All<ItemHandCharacter, ActualSkinData, CharacterItemViewData, CharacterViewItemsVisuals>(),
            nameof(CharacterItemViewData)
        );
    }

    protected override void OnUpdate()
    {
        using var all = _characters.Copy();
        foreach (var character in all)
        {
            var bones = World.TryBuffer<BoneElement>(World.Get<ActualSkinData>(character).GradeEntity);
            if (
                !bones.Exists
                || !TryUpdate(character, World.Get<ItemHandCharacter>(character), bones)
                || !World.IsClient
            )
                continue;
            var mark = World.SingletonEntity<TargetSelectionMarkData>();
            if (!mark.IsNull)
                World.Get<TargetSelectionMarkData>(mark).Reset();
        }
    }

    bool TryUpdate(Entity character, in ItemHandCharacter hand, DynamicBuffer<BoneElement> bones)
    {
        ref var shown = ref World.Get<CharacterItemViewData>(character);
        var body = World.Get<ActualSkinData>(character).GradeEntity;
        var isStillHeld = hand.Type == ItemType.None || body == shown.Body;
        if (hand.Type == shown.ItemType && hand.SkinId == shown.SkinId && isStillHeld)
            return false;
        shown.ItemType = hand.Type;
        shown.SkinId = hand.SkinId;
        shown.Body = body;

        var views = World.Buffer<CharacterViewItemsVisuals>(character);
        foreach (ref var view in views)
            World.DestroyViewEntities(view.Entity);
        views.Clear();
        if (hand.Type != ItemType.None)
            AddViews(character, hand.Type, hand.SkinId, bones, views);
        return true;
    }

    void AddViews(
        Entity character,
        ItemType type,
        int skin,
        DynamicBuffer<BoneElement> bones,
        DynamicBuffer<CharacterViewItemsVisuals> views
    )
    {
        var skins = World.Singleton<ItemSkinsDataTable>();
        if (!skins.TryGetView(World.SingletonBuffer<ItemIdElement>(), type, ref skin, out var data))
            return;

        var visuals = World.SingletonBuffer<ItemSkinVisualElement>();
        var hasEffect = ShowsCollectEffect(character, type, skin);
        var attaches = skins.GetItemViewData(data);
        for (var i = 0; i < attaches.Length; i++)
        {
            var view = World.AddViewEntityAndAttach(
                ItemViewExtensions.GetBoneEntity(attaches[i].ActiveBone, bones),
                visuals[data.First + i].EntityTemplateReference,
                attaches[i].ActiveAttach,
                character
            );
            views.Add(new CharacterViewItemsVisuals { Entity = view });
            if (hasEffect)
                World.Add(
                    view,
                    new ItemInHandVFXView
                    {
                        Type = type,
                        SkinID = skin,
                        Character = character,
                    }
                );
        }
    }

    bool ShowsCollectEffect(Entity character, ItemType type, int skin) =>
        World.Singleton<ItemCommonDataTable>().TryGetItemCommonData(type, out var item)
        && World
            .Singleton<SkinCollectEffectsStorage>()
            .TryGetImpactEffect(item.EffectOnPickingUpHash, skin, out var effect)
        && (effect.PlayForOthers || World.IsEnabled<OwnedLocally>(character));
}
