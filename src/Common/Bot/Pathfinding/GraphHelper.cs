/*
 * Checks the structure of a graph of islands and links, and yields the errors as text without
 * changing the graph. The checks are lazy: they run while the caller enumerates, links before
 * areas.
 */
using Pexa.Utils;

namespace Pexa.Common.Bot.Pathfinding;

public static class GraphHelper
{
    /// <summary>Whether the link is only usable at times.</summary>
    public static bool IsValidDynamicGraphLink(PathGraphLink link) =>
        link.NavLinks.Length > 0
        && link.NavLinks.All(part => part.TraversalCheckMode != LinkTraversalCheckMode.None && part.Steps.Length > 0);

    /// <summary>Returns the errors in a graph, one message for each.</summary>
    public static IEnumerable<string> ValidateGraph(GraphSceneBehaviour graph) =>
        ValidateLinks(graph).Concat(ValidateAreas(graph));

    public static IEnumerable<string> ValidateLinks(GraphSceneBehaviour graph)
    {
        // `Any` is false for an empty array, so a link without parts needs the length test.
        for (var i = 0; i < graph.Graph.Count; i++)
            if (graph.Graph[i].NavLinks.Length == 0 || graph.Graph[i].NavLinks.Any(part => part.Steps.Length == 0))
                yield return $"Link {i} has no steps.";
    }

    public static IEnumerable<string> ValidateAreas(GraphSceneBehaviour graph)
    {
        var count = graph.Areas.Count;
        for (var i = 0; i < count; i++)
        {
            var area = graph.Areas[i];
            // Links and route arrays refer to an area by its index, so `MyId` must equal its
            // position in the list.
            if (area.MyId != i)
                yield return $"Area {i} says it is {area.MyId}.";
            if (MathU.IsNaN(area.PointWithin))
                yield return $"Area {i} is nowhere.";
            // Both arrays have one entry per starting area, and stay empty until
            // `GraphCreator.FindRoutes` has filled them.
            if (area.Costs.Length != count || area.PathStarts.Length != count)
                yield return $"Area {i} does not know all others.";
        }
    }
}
