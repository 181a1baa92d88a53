using Engine.Entities;

namespace Engine.Content;

/// <summary>Names an entity template that is built when somebody first asks for it. To ask, put a
/// <see cref="TemplateRequest"/> on an entity; a later frame puts the <see cref="TemplateResult"/> beside it.</summary>
public readonly record struct TemplateReference(Hash128 Id)
{
    public bool IsValid => !Id.IsEmpty;

    public static TemplateReference Of(string name) =>
        name.Length == 0 ? default : new TemplateReference(Hash128.Of(name));
}

/// <summary>Asks for a template. The entity may be one of its own, or the one that will use the answer.</summary>
public struct TemplateRequest(TemplateReference template) : IComponent
{
    public TemplateReference Template = template;
}

/// <summary>The answer: instantiate <see cref="Root"/> as often as you like, and leave it as it is.</summary>
public struct TemplateResult(Entity root) : IComponent
{
    public Entity Root = root;
}
