namespace Pexa.Common.Character;

/// <summary>Singleton list of the bodies of all grades of all skins; the grades of one skin lie side by side.</summary>
public struct SkinGradeReference(TemplateReference value) : IBufferElement
{
    public TemplateReference Value = value;
}

/// <summary>On a character: its visible body.</summary>
public struct GradeLink : IComponent
{
    public Entity Grade;
}

/// <summary>On the request for a body: the character that the body is for; null once another body was asked
/// for.</summary>
public struct GradeTag : IComponent
{
    public Entity Parent;
}

/// <summary>On characters that the menus show.</summary>
public struct MetaCharacterTag : IComponent;

/// <summary>Singleton list of alternative shaders for skins, by name; those of one skin lie side by side.</summary>
public struct MetaShader(string shader) : IBufferElement
{
    public string Shader = shader;
}

/// <summary>On a character: the render layer for the body; 0 leaves the layer unchanged.</summary>
public struct RenderFilterSettingsLayerUpdater : IComponent
{
    public int PreviousLayer;
    public int Layer;
}

/// <summary>On a character: the wheel slot of an emoji that waits to be shown, or -1.</summary>
public struct EmojiRequestComponent() : IComponent
{
    public int Id = -1;
}

/// <summary>On characters that can have a blob shadow; enabled while they have one.</summary>
public struct HasDecalShadowComponent : IComponent, IEnableable;

/// <summary>Singleton with the template from which blob shadows are copied.</summary>
public struct DecalShadowHolder : IComponent
{
    public Entity TemplateEntity;
}
