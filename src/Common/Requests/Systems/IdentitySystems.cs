/*
 * Hands out the numbers of identities: the first system creates the list of counters once, in
 * OnCreate, and the second draws from it for equipment that has no identity yet.
 */
namespace Pexa.Common.Requests.Systems;

/// <summary>Creates the world's counters for identities.</summary>
[InGroup<StartInitializationSystemGroup>(First = true)]
public sealed class InitializationRequestIdentitySystem : SystemBase
{
    /// <summary>
    /// The list is indexed by the enum's value cast to int, so the values of EntityType must run
    /// from 0 without gaps.
    /// </summary>
    protected override void OnCreate() =>
        World.AddBuffer<IdentitySingletonBuffer>(World.Create()).Resize(Enum.GetValues<EntityType>().Length);

    protected override void OnUpdate() { }
}

/// <summary>Gives new equipment an identity.</summary>
[InGroup<PredictedRequestSystemGroup>(First = true)]
public sealed class InitializationEquipIdentitySystem : SystemBase
{
    Query _nameless = null!;

    protected override void OnCreate() =>
        Require(_nameless = Query().All<EquipTag>().Absent<Identity>(), "equipment without identity");

    protected override void OnUpdate()
    {
        var counters = World.SingletonBuffer<IdentitySingletonBuffer>();
        // Adding an Identity takes the entity out of the query, so the loop needs a copy.
        using var equipment = _nameless.Copy();
        foreach (var entity in equipment)
            World.Add(entity, RequestUtility.NewIdentity(counters, EntityType.Equip));
    }
}
