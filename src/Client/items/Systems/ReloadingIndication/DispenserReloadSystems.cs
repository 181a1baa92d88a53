/*
 * Two systems share the indicator of a dispenser: the first makes the object and stores its
 * presenter, the second switches it on and off and feeds it. The second skips a dispenser as long
 * as the presenter is null. Progress is derived in each update from the current tick and the spawn
 * tick, so only the shown flag is remembered.
 */
using Engine.Content;
using Engine.Maths;
using Pexa.Common.Items.SceneBehaviours;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Items;

/// <summary>Creates the reload indicator of each dispenser once its template is loaded.</summary>
[InGroup<SimulationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class DispenserReloadIndicatorInitializationSystem : SystemBase
{
    protected override void OnCreate() => Require<SceneStageLink>();

    protected override void OnUpdate()
    {
        foreach (var row in World.Query<ItemDispenserReloadingComponent, ItemDispenserReloadingIndicatorComponent>())
        {
            var indicator = row.Get<ItemDispenserReloadingIndicatorComponent>();
            if (indicator.Presenter != null)
                continue;
            ref var loading = ref row.Get<ItemDispenserReloadingComponent>();
            // The flag is set even without a reference, so loading is started here at most once.
            // Until the status is Completed, the dispenser simply has no indicator.
            if (!loading.StartedLoad)
                loading.Reference?.StartLoading();
            loading.StartedLoad = true;
            if (loading.Reference is not { Status: LoadStatus.Completed } template || indicator.Initialized)
                continue;
            // Set before the copy is made and apart from Presenter, so that a template that yields
            // no presenter is still copied only once.
            indicator.Initialized = true;
            var copy = template.Result!.Copy(World.Singleton<SceneStageLink>().Stage);
            copy.Active = false;
            indicator.Presenter = copy.Get<DispenserReloadingPresenter>();
        }
    }
}

/// <summary>Shows over each dispenser how much of its reload time has passed.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class DispenserReloadUpdateSystem : SystemBase
{
    Query _dispensers = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<TickRate>();
        _dispensers = Query()
            .All<ItemDispenserState, ItemDispenser, LocalToWorld>()
            .All<ItemDispenserReloadingComponent, ItemDispenserReloadingIndicatorComponent>();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        var rate = World.Singleton<TickRate>().SimulationTickRate;
        foreach (var row in _dispensers)
        {
            ref readonly var state = ref row.Get<ItemDispenserState>();
            ref var loading = ref row.Get<ItemDispenserReloadingComponent>();
            if (row.Get<ItemDispenserReloadingIndicatorComponent>().Presenter is not { } presenter)
                continue;
            // At the spawn tick itself the indicator still shows, with a full ring; it is hidden
            // from the next tick on.
            var isReloading =
                state.DelayedTimeOfSpawn.IsValid
                && now.IsValid
                && !now.IsNewerThan(state.DelayedTimeOfSpawn)
                && !state.IsPause;
            if (loading.IsShowed != isReloading)
                presenter.Object.Active = loading.IsShowed = isReloading;
            if (!isReloading)
                continue;
            ref readonly var waits = ref row.Get<ItemDispenser>();
            var wait = state.IsFirstSpawn ? waits.FirstSpawnDelay : waits.Delay;
            // The ring fills in whole seconds; what is over passes while it is still empty.
            var total = Math.Max(1, wait.TruncToInt() * rate);
            // With a wait of 2.5 and a rate of 30, the total is 60 ticks: 75 ticks before the
            // spawn gives -0.25, 60 give 0, 30 give 0.5 and 0 give 1. The presenter thus also
            // receives values below 0.
            presenter.UpdateIndicator(
                1 - (float)state.DelayedTimeOfSpawn.TicksSince(now) / total,
                row.Get<LocalToWorld>().Position
            );
        }
    }
}
