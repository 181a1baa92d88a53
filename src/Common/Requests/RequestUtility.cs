namespace Pexa.Common.Requests;

/// <summary>Creates requests: entities with one component, by which one system asks another to do something. A request
/// is destroyed even if nobody has handled it: with <see cref="PredictedSimulationRequestTag"/> at the end of the tick,
/// with <see cref="SimulationRequestTag"/> at the end of the frame. Which of the two applies doesn't follow from a
/// method's name, so see its comment.</summary>
public static class RequestUtility
{
    /// <summary>Returns the next free identity of a kind. The numbers start at 0, and start again after
    /// 65,536.</summary>
    public static Identity NewIdentity(DynamicBuffer<IdentitySingletonBuffer> buffer, EntityType type) =>
        new() { Type = type, ID = buffer[(int)type].Value++ };

    /// <summary>Creates a request that lasts until the end of the frame.</summary>
    public static Entity NewSimulation(CommandBuffer commands, Identity source, Identity target) =>
        New<SimulationRequestTag, RequestIdentityPair>(commands, new(source, target));

    /// <summary>Creates a request that lasts until the end of the tick.</summary>
    public static Entity NewPrediction(CommandBuffer commands, Identity source, Identity target) =>
        New<PredictedSimulationRequestTag, RequestIdentityPair>(commands, new(source, target));

    /// <summary>Creates a request that lasts until the end of the frame, so that several ticks can read it.</summary>
    public static Entity NewPrediction<T>(CommandBuffer commands, in T data)
        where T : IComponent => New<SimulationRequestTag, T>(commands, data);

    /// <summary>Creates a request that lasts until the end of the tick.</summary>
    public static Entity NewPrediction<T>(CommandBuffer commands, int sortKey, in T data)
        where T : IComponent
    {
        commands.SortKey = sortKey;
        return New<PredictedSimulationRequestTag, T>(commands, data);
    }

    /// <summary>Creates a request that lasts until the end of the tick.</summary>
    public static Entity NewSimulation<T>(CommandBuffer commands, in T data)
        where T : IComponent => New<PredictedSimulationRequestTag, T>(commands, data);

    /// <summary>Creates a request immediately, which lasts until the end of the tick.</summary>
    public static Entity NewSimulation<T>(World world, in T data)
        where T : IComponent
    {
        var request = world.Create(data);
        world.Add<PredictedSimulationRequestTag>(request);
        return request;
    }

    /// <summary>Finds the requests of this tick that have a source and a target.</summary>
    public static QueryBuilder GetRequestQueryBuilder(World world) =>
        world.Query().All<PredictedSimulationRequestTag>().Any<RequestIdentityPair>().Any<RequestEntityPair>();

    static Entity New<TTag, T>(CommandBuffer commands, in T data)
        where TTag : struct, IComponent
        where T : IComponent
    {
        var request = commands.Create(data);
        commands.Add<TTag>(request);
        return request;
    }
}
