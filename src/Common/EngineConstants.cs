/*
 * Keeps the numbers and names of render layers, physics categories and tags in one place. Each
 * LayerEnum member is a mask with a single bit, shifted by the layer's number, so Combine can join
 * several and ToInt can hand one on as a plain int. PhysicsEnum repeats the constants of Physics
 * as a flags type. Tags and AllLayers are computed once from the enums' own members, so a member
 * added to TagEnum or LayerEnum enters the matching one by itself.
 */
namespace Pexa;

/// <summary>Render layers, physics categories and tags of the project, by number and by name.</summary>
public static class EngineConstants
{
    [Flags]
    public enum LayerEnum
    {
        Default = 1 << DefaultLayerInt,
        TransparentFX = 1 << TransparentFXLayerInt,
        IgnoreRaycast = 1 << IgnoreRaycastLayerInt,
        Water = 1 << WaterLayerInt,
        UI = 1 << UILayerInt,
        AttackCollider = 1 << AttackColliderLayerInt,
        HitBox = 1 << HitBoxLayerInt,
        CharacterController = 1 << CharacterControllerLayerInt,
        Floor = 1 << FloorLayerInt,
        /// <summary>
        /// The bit number stands here directly because this layer has no constant. AllLayers clears
        /// this bit again.
        /// </summary>
        CharacterRenderer = 1 << 30,
        /// <summary>
        /// A single bit of its own, 31, and not the union of the other layers. As an int it is
        /// negative.
        /// </summary>
        All = 1 << AllLayerInt,
    }

    public const int DefaultLayerInt = 0;
    public const int TransparentFXLayerInt = 1;
    public const int IgnoreRaycastLayerInt = 2;
    public const int WaterLayerInt = 4;
    public const int UILayerInt = 5;
    public const int AttackColliderLayerInt = 6;
    public const int HitBoxLayerInt = 7;
    public const int CharacterControllerLayerInt = 8;
    public const int FloorLayerInt = 9;
    public const int AllLayerInt = 31;

    public const string DefaultLayerName = "Default";
    public const string TransparentFXLayerName = "TransparentFX";
    public const string IgnoreRaycastLayerName = "IgnoreRaycast";
    public const string WaterLayerName = "Water";
    public const string UILayerName = "UI";
    public const string AttackColliderLayerName = "AttackCollider";
    public const string HitBoxLayerName = "HitBox";
    public const string CharacterControllerLayerName = "CharacterController";
    public const string FloorLayerName = "Floor";
    public const string AllLayerName = "All";

    [Flags]
    public enum PhysicsEnum : uint
    {
        Default = Physics.Default,
        AttackCollider = Physics.AttackCollider,
        HitBox = Physics.HitBox,
        CharacterController = Physics.CharacterController,
        Floor = Physics.Floor,
        All = Physics.All,
    }

    /// <summary>Categories of collision filters.</summary>
    public static class Physics
    {
        public const uint Default = 1;
        public const uint AttackCollider = 1 << 6;
        public const uint HitBox = 1 << 7;
        public const uint CharacterController = 1 << 8;
        public const uint Floor = 1 << 9;
        public const uint All = 1u << 31;
    }

    public enum TagEnum
    {
        Untagged,
        Respawn,
        Finish,
        EditorOnly,
        MainCamera,
        Player,
        GameController,
        CharacterRenderer = 30,
    }

    public const string UntaggedTagName = "Untagged";
    public const string RespawnTagName = "Respawn";
    public const string FinishTagName = "Finish";
    public const string EditorOnlyTagName = "EditorOnly";
    public const string MainCameraTagName = "MainCamera";
    public const string PlayerTagName = "Player";
    public const string GameControllerTagName = "GameController";

    /// <summary>
    /// The text is the member's own name, so renaming a member changes its tag. CharacterRenderer
    /// has no entry, and reading it through the indexer throws.
    /// </summary>
    public static readonly Dictionary<TagEnum, string> Tags = Enum.GetValues<TagEnum>()
        .Where(tag => tag != TagEnum.CharacterRenderer)
        .ToDictionary(tag => tag, tag => tag.ToString());

    /// <summary>Mask of all layers but the character renderer's.</summary>
    public static int AllLayers { get; } = Combine(Enum.GetValues<LayerEnum>()) & ~(int)LayerEnum.CharacterRenderer;

    /// <summary>
    /// Returns the mask and not the layer's number: Water gives 16, not 4.
    /// </summary>
    public static int ToInt(LayerEnum e) => (int)e;

    /// <summary>Combines several layers into a mask; there must be at least one.</summary>
    public static int Combine(params ReadOnlySpan<LayerEnum> e)
    {
        // An empty span throws here. The loop adds the first layer a second time, which changes
        // nothing.
        var mask = e[0];
        foreach (var layer in e)
            mask |= layer;
        return (int)mask;
    }
}
