using Engine.Entities;

namespace Engine.Content;

/// <summary>Refers to an entity template, which is built when it is first requested. To request it, add a
/// <see cref="TemplateRequest"/> to an entity; in a later frame the entity has the
/// <see cref="TemplateResult"/>.</summary>
public readonly record struct TemplateReference(Hash128 Id)
{
    public bool IsValid => !Id.IsEmpty;

    public static TemplateReference Of(string name) =>
        name.Length == 0 ? default : new TemplateReference(Hash128.Of(name));
}

/// <summary>Requests a template. It can be on an entity of its own, or on the one that will use the result.</summary>
public struct TemplateRequest(TemplateReference template) : IComponent
{
    public TemplateReference Template = template;
}

/// <summary>The result of a <see cref="TemplateRequest"/>. Instantiate <see cref="Root"/> as often as you like, but
/// don't change it.</summary>
public struct TemplateResult(Entity root) : IComponent
{
    public Entity Root = root;
}
