namespace Pexa.Common.Character;

/// <summary>The bodies of all grades of all skins, those of one skin side by side. One list a world.</summary>
public struct SkinGradeReference(TemplateReference value) : IBufferElement
{
    public TemplateReference Value = value;
}

/// <summary>On a character: its visible body.</summary>
public struct GradeLink : IComponent
{
    public Entity Grade;
}

/// <summary>On the request for a body: the character that it is for; null once another body was asked for.</summary>
public struct GradeTag : IComponent
{
    public Entity Parent;
}

/// <summary>On characters that the menus show.</summary>
public struct MetaCharacterTag : IComponent;

/// <summary>Other ways to draw a skin, those of one skin side by side, by the names of their shaders. One list a world.</summary>
public struct MetaShader(string shader) : IBufferElement
{
    public string Shader = shader;
}

/// <summary>On a character: the layer that its body is to be drawn in; 0 leaves it where it is.</summary>
public struct RenderFilterSettingsLayerUpdater : IComponent
{
    public int PreviousLayer;
    public int Layer;
}

/// <summary>On a character: the wheel slot of an emoji that waits to be shown; -1 for none.</summary>
public struct EmojiRequestComponent() : IComponent
{
    public int Id = -1;
}

/// <summary>On characters that may have a blob shadow; switched on while they have one.</summary>
public struct HasDecalShadowComponent : IComponent, IEnableable;

/// <summary>What blob shadows are copied from. One a world.</summary>
public struct DecalShadowHolder : IComponent
{
    public Entity TemplateEntity;
}
