namespace Pexa.Common.Character;

public enum SkinGradeLoadedStatus
{
    GradeNotLoaded,
    GradeLoading,
    GradeWaitForAnimatorInitialization,
    GradeLoaded,
}

/// <summary>On a character: the skin whose body is really there, which may still differ from the skin that was asked
/// for.</summary>
public struct ActualSkinData : IComponent
{
    public int? Id;
    public ushort? SkinColor;
    public ushort? HairColor;
    public byte? Grade;
    public byte MetaShader;

    /// <summary>The visible body, with its bones; null while it is loading.</summary>
    public Entity GradeEntity;
    public SkinGradeLoadedStatus LoadingStatus;
    public Entity LoadingHandle;

    /// <summary>Index of the tick in which the body was made.</summary>
    public int TickWhenAnimatorStartInitialization;
}

/// <summary>Marks the entity that is a character's visible body.</summary>
public struct CharacterVisualBody : IComponent;
