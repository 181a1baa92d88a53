namespace Pexa.Common.Items;

/// <summary>Creates and releases the entities that show items.</summary>
public static class ItemViewExtensions
{
    /// <summary>Creates a view that is attached to a parent. Its visual follows as soon as the template is
    /// loaded.</summary>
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

    /// <summary>Releases a view, so that it is removed together with its visual. Does nothing if the view no longer
    /// exists.</summary>
    public static void DestroyViewEntities(this World world, Entity view)
    {
        if (!world.TryGet(view, out ItemVisualLoadComponent load))
            return;
        world.Set(view, new ItemVisualLoadComponent { Visual = load.Visual });
    }

    /// <summary>Releases a view, and also removes it from its owner's clean-up list.</summary>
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

    /// <summary>Finds the visuals of an item type in a skin. A skin id below 1 stands for the base skin. Returns false
    /// if there are none.</summary>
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
            // The item type may be wrong if a packet was damaged.
            return false;
        var itemId = ids[type.EnumValue].Id;
        if (skinId < 1 && skins.TryGetItemBaseSkinID(itemId, out var baseSkin))
            skinId = baseSkin;
        return skins.HasItemViewData(itemId, skinId, out view);
    }
}
