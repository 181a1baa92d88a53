namespace Pexa.Common.Items
{
    /// <summary>On a character: the item and skin that its visuals show.</summary>
    public struct CharacterItemViewData : IComponent
    {
        public ItemType ItemType;
        public int SkinId;

        /// <summary>The body on whose bones they hang; they go with it.</summary>
        public Entity Body;
    }

    /// <summary>On a character: the views of the item in its hand, in the order of the attach data.</summary>
    public struct CharacterViewItemsVisuals : IBufferElement
    {
        public Entity Entity;
    }

    /// <summary>On the view of a held item that shows an effect for having been taken.</summary>
    public struct ItemInHandVFXView : IComponent
    {
        public ItemType Type;
        public int SkinID;
        public NetworkTick StartTick;
        public NetworkTick EndTick;
        public Entity SlotEntity;
        public Entity Character;
    }

    /// <summary>On the view of an item that has asked for its visual.</summary>
    public struct VisualLoadRequestMarkComponent : IComponent;

    /// <summary>On the view of an item: its visual, once there is one.</summary>
    public struct ItemVisualRootHolderComponent : IComponent
    {
        public Entity Root;
    }
}

namespace Pexa.Common.Items.Components
{
    /// <summary>On the view of an item. A loaded view without a living parent is cleared away.</summary>
    public struct ItemVisualLoadComponent : IComponent
    {
        /// <summary>The bone or dispenser that the view hangs on.</summary>
        public Entity Parent;
        public Entity Visual;

        /// <summary>Whose item it is, while the visual is loading.</summary>
        public Entity Character;
    }
}
