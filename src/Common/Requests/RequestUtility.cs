namespace Pexa.Common.Requests;

/// <summary>Creates requests: entities with one component that say what is to be done, from the system that decides to
/// the one that does it. They are gone after the next clearing, acted on or not: those with
/// <see cref="PredictedSimulationRequestTag"/> at the end of the tick, those with <see cref="SimulationRequestTag"/> at
/// the end of the frame. Which of the two a request gets does not follow from the operation's name; see each.</summary>
public static class RequestUtility
{
    /// <summary>The next free identity of a kind. Numbers start at 0 and come round again after 65,536.</summary>
    public static Identity NewIdentity(DynamicBuffer<IdentitySingletonBuffer> buffer, EntityType type) =>
        new() { Type = type, ID = buffer[(int)type].Value++ };

    /// <summary>Until the end of the frame.</summary>
    public static Entity NewSimulation(CommandBuffer commands, Identity source, Identity target) =>
        New<SimulationRequestTag, RequestIdentityPair>(commands, new(source, target));

    /// <summary>Until the end of the tick.</summary>
    public static Entity NewPrediction(CommandBuffer commands, Identity source, Identity target) =>
        New<PredictedSimulationRequestTag, RequestIdentityPair>(commands, new(source, target));

    /// <summary>Until the end of the frame: what several ticks may read.</summary>
    public static Entity NewPrediction<T>(CommandBuffer commands, in T data)
        where T : IComponent => New<SimulationRequestTag, T>(commands, data);

    /// <summary>Until the end of the tick.</summary>
    public static Entity NewPrediction<T>(CommandBuffer commands, int sortKey, in T data)
        where T : IComponent
    {
        commands.SortKey = sortKey;
        return New<PredictedSimulationRequestTag, T>(commands, data);
    }

    /// <summary>Until the end of the tick.</summary>
    public static Entity NewSimulation<T>(CommandBuffer commands, in T data)
        where T : IComponent => New<PredictedSimulationRequestTag, T>(commands, data);

    /// <summary>At once, until the end of the tick.</summary>
    public static Entity NewSimulation<T>(World world, in T data)
        where T : IComponent
    {
        var request = world.Create(data);
        world.Add<PredictedSimulationRequestTag>(request);
        return request;
    }

    /// <summary>The requests of this tick between two parties.</summary>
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
