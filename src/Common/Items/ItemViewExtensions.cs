namespace Pexa.Common.Items;

/// <summary>Makes and releases the entities that show items.</summary>
public static class ItemViewExtensions
{
    /// <summary>A view that hangs on its parent; its visual comes once the template is there.</summary>
    public static Entity AddViewEntityAndAttach(
        this World world,
        Entity parent,
        TemplateReference visual,
        in LocalTransform attach,
        Entity character
    )
    {
        var view = world.Create(new ItemVisualLoadComponent { Parent = parent, Character = character });
        world.Add(view, new TemplateRequest(visual));
        world.Add(view, new Parent(parent));
        world.Add(view, attach);
        world.Add(view, new LocalToWorld(attach.ToMatrix()));
        world.Add<VisualLoadRequestMarkComponent>(view);
        return view;
    }

    /// <summary>Lets go of a view; it is cleared away with its visual. Null and views that are gone are passed
    /// over.</summary>
    public static void DestroyViewEntities(this World world, Entity view)
    {
        if (!world.TryGet(view, out ItemVisualLoadComponent load))
            return;
        world.Set(view, new ItemVisualLoadComponent { Visual = load.Visual });
    }

    /// <summary>Also strikes the view off its owner's clean-up list.</summary>
    public static void DestroyViewEntities(this World world, Entity view, DynamicBuffer<CleanUpBuffer> ownersList)
    {
        if (view.IsNull)
            return;
        world.DestroyViewEntities(view);
        for (var i = 0; i < ownersList.Length; )
            if (ownersList[i].Entity == view)
                ownersList.RemoveAtSwapBack(i);
            else
                i++;
    }

    public static Entity GetBoneEntity(PexaHumanBodyBones bone, DynamicBuffer<BoneElement> bones)
    {
        foreach (ref var element in bones)
            if (element.Bone == bone)
                return element.Entity;
        return Entity.Null;
    }

    /// <summary>The visuals of an item type in a skin; a skin id below 1 stands for the base skin. False when there are
    /// none.</summary>
    public static bool TryGetView(
        this in ItemSkinsDataTable skins,
        DynamicBuffer<ItemIdElement> ids,
        ItemType type,
        ref int skinId,
        out FirstIndexAndLength view
    )
    {
        view = default;
        if ((uint)type.EnumValue >= (uint)ids.Length)
            return false; // A damaged packet can name any item.
        var itemId = ids[type.EnumValue].Id;
        if (skinId < 1 && skins.TryGetItemBaseSkinID(itemId, out var baseSkin))
            skinId = baseSkin;
        return skins.HasItemViewData(itemId, skinId, out view);
    }
}
