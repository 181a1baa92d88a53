using Engine.Content;
using Engine.Entities;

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
