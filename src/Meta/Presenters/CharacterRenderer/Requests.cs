/*
 * Runs a handler on a copied list of requests, so that it can create or destroy entities
 * meanwhile, then destroys the requests in one go.
 */
namespace Pexa.Meta.CharacterRenderer;

static class Requests
{
    /// <summary>Handles all requests of one type, and destroys them.</summary>
    public static void Consume<T>(this World world, Action<World, T> handle)
        where T : struct, IComponent
    {
        var query = world.Query<T>();
        if (query.IsEmpty)
            return;
        using var requests = query.Copy();
        foreach (var request in requests)
            handle(world, world.Get<T>(request));
        query.DestroyAll();
    }
}
