/*
 * Gives each waiting entity the root of the template it asks for. The query holds entities with a
 * request and no result, so adding the result also closes the request.
 */
using Engine.Entities;
using Engine.Hosting;

namespace Engine.Content;

/// <summary>Answers the template requests of the last frame. If a template doesn't exist, that is logged once, and the
/// request stays open.</summary>
[InGroup<InitializationGroup>(First = true)]
public sealed class TemplateLoadSystem : SystemBase
{
    readonly HashSet<TemplateReference> missing = [];
    Query requests = null!;

    protected override void OnCreate()
    {
        Require<WorldTemplates>();
        Require(requests = Query().All<TemplateRequest>().Absent<TemplateResult>(), nameof(TemplateRequest));
    }

    protected override void OnUpdate()
    {
        var templates = World.Singleton<WorldTemplates>();
        // Loops over a copy, because building a template and adding a result both change the world
        // meanwhile.
        using var waiting = requests.Copy();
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
