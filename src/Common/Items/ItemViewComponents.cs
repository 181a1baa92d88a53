namespace Pexa.Common.Items
{
    /// <summary>On a character: the item and skin that the character's visuals show at present.</summary>
    public struct CharacterItemViewData : IComponent
    {
        public ItemType ItemType;
        public int SkinId;

        /// <summary>The body to whose bones the visuals are attached; they are destroyed with it.</summary>
        public Entity Body;
    }

    /// <summary>On a character: the views of the held item, in the order of the attach data.</summary>
    public struct CharacterViewItemsVisuals : IBufferElement
    {
        public Entity Entity;
    }

    /// <summary>On the view of a held item that shows the effect of taking it.</summary>
    public struct ItemInHandVFXView : IComponent
    {
        public ItemType Type;
        public int SkinID;
        public NetworkTick StartTick;
        public NetworkTick EndTick;
        public Entity SlotEntity;
        public Entity Character;
    }

    /// <summary>On the view of an item whose visual has been requested.</summary>
    public struct VisualLoadRequestMarkComponent : IComponent;

    /// <summary>On the view of an item: the root of its visual, once it is loaded.</summary>
    public struct ItemVisualRootHolderComponent : IComponent
    {
        public Entity Root;
    }
}

namespace Pexa.Common.Items.Components
{
    /// <summary>On the view of an item. A loaded view whose parent no longer exists is removed.</summary>
    public struct ItemVisualLoadComponent : IComponent
    {
        /// <summary>The bone or dispenser to which the view is attached.</summary>
        public Entity Parent;
        public Entity Visual;

        /// <summary>The character who holds the item; only set while the visual is loading.</summary>
        public Entity Character;
    }
}
