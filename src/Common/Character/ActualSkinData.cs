namespace Pexa.Common.Character;

public enum SkinGradeLoadedStatus
{
    GradeNotLoaded,
    GradeLoading,
    GradeWaitForAnimatorInitialization,
    GradeLoaded,
}

/// <summary>On a character: the body that is really there, as opposed to the skin that was asked for.</summary>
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

    /// <summary>Number of the frame in which the body was made.</summary>
    public int TickWhenAnimatorStartInitialization;
}

/// <summary>On the visible body itself.</summary>
public struct CharacterVisualBody : IComponent;
