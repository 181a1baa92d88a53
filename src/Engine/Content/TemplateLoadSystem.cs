using Engine.Entities;
using Engine.Hosting;

namespace Engine.Content;

/// <summary>Answers the template requests of the last frame. One that names no template is told once and stays
/// open.</summary>
[InGroup<InitializationGroup>(First = true)]
public sealed class TemplateLoadSystem : SystemBase
{
    readonly HashSet<TemplateReference> missing = [];
    Query open = null!;

    protected override void OnCreate()
    {
        Require<WorldTemplates>();
        Require(open = Query().All<TemplateRequest>().Absent<TemplateResult>(), nameof(TemplateRequest));
    }

    protected override void OnUpdate()
    {
        var templates = World.Singleton<WorldTemplates>();
        using var waiting = open.Copy();
        foreach (var entity in waiting)
        {
            var wanted = World.Get<TemplateRequest>(entity).Template;
            var root = templates.Root(World, wanted);
            if (!root.IsNull)
                World.Add(entity, new TemplateResult(root));
            else if (missing.Add(wanted))
                Log.Error(
                    $"[{World.Name}] Entity {entity} asks for a template that nobody has made ({wanted.Id}). "
                        + $"Known are: {string.Join(", ", templates.Library.Names)}."
                );
        }
    }
}
