/*
 * Checks the way from the end of a fight back to the menus. One test lets FightResultProvider wait
 * for a result that does not arrive, the other sends CoreSceneNavigator through its ways out. Both
 * hand in a single Outside object for several dependencies at once, and it writes the calls that
 * matter into one list, so that the assertions compare whole sequences and not just counts. Times
 * in that list come from Outside.Clock, which reads 0 unless a test replaces it.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Engine.Reactive;
using Engine.Scenes;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Messages;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Network;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Quality;

namespace Pexa.Meta.Tests;

public sealed class FightResultTests
{
    [Fact]
    public void A_result_that_never_comes_is_waited_for_twice_and_then_given_up()
    {
        using var session = new Session();
        var outside = new Outside();
        using var result = session.Services.Make<FightResultProvider>(
            outside,
            outside,
            outside,
            new BattleInfoEventReceiver()
        );
        result.Initialize();
        var start = session.Host.Time.Elapsed;
        // Counts whole seconds from the moment after Initialize. Rounding absorbs the small errors
        // of adding up frames of 0.1 s, so 4.9999 still reads as 5.
        outside.Clock = () => (int)Math.Round(session.Host.Time.Elapsed - start);

        result.OpenFightReward();
        Assert.True(session.Get<IPreloaderProvider>().IsPreloaderShown);
        // 400 frames of 0.1 s make 40 seconds, twice the time at which the last call is expected,
        // so a third reconnect or a second load of the menus would show up in the list.
        for (var i = 0; i < 400; i++)
            session.Host.RunFrame(0.1f);

        Assert.Equal(["5 reconnect", "20 reconnect", "20 menus"], outside.Calls);
    }

    [Fact]
    public void Every_way_out_stops_the_match_first_and_an_error_is_told_once()
    {
        using var session = new Session();
        var outside = new Outside();
        using var navigator = session.Services.Make<CoreSceneNavigator>(
            outside,
            outside,
            outside,
            outside,
            outside,
            new CoreModuleSwitcher(),
            new RoundResultUIEventReceiver(),
            new BattleInfoEventReceiver()
        );
        // The stop message travels through the global broker and not through Outside. Adding it to
        // the same list lets its place among the other calls be checked, and disposing the
        // subscription keeps it from outliving the test.
        using var stops = MessageBroker
            .Default.Receive<StopClientGameMessage>()
            .Subscribe(_ => outside.Calls.Add("stop"));

        AssertCalls(() => navigator.LeaveFight(new(FightFinishReason.Normal)), "stop", "stop", "quality", "rewards");
        AssertCalls(navigator.ShowWinnerPopup, "quality", "stop", "quality", "rewards");
        // Who leaves on purpose goes to the menus without passing the rewards. The 0 is the
        // default reading of Clock.
        AssertCalls(() => navigator.LeaveFight(new(FightFinishReason.Leave)), "stop", "stop", "0 menus");

        var lost = new FightFinishInfo(FightFinishReason.Error, "  ");
        // A message of blanks counts as none and is replaced by unknown_network_error. The menus
        // are not loaded yet, because the notice has not been acknowledged.
        AssertCalls(() => navigator.LeaveFight(lost), "stop", "unknown_network_error");
        AssertCalls(() => navigator.LeaveFight(lost), "stop");
        // One acknowledgement loads the menus once, although LeaveFight was called twice with the
        // error.
        AssertCalls(() => outside.Acknowledged.OnNext(default), "stop", "0 menus");

        // Clears the list before the step, so each step is compared alone. The navigator is not
        // reset, so the order of the steps matters: the second error stays silent because of the
        // first.
        void AssertCalls(Action step, params string[] expected)
        {
            outside.Calls.Clear();
            step();
            Assert.Equal(expected, outside.Calls);
        }
    }

    sealed class Outside
        : IConnectionRestarter,
            ISceneLoader<MetaSceneLoader.Data>,
            IFightRewardNavigator,
            IFightResultProvider,
            IErrorNotifier<string>,
            IModuleFactory,
            IQualityManager
    {
        public List<string> Calls { get; } = [];
        public Func<int> Clock { get; set; } = () => 0;
        public LoadedScene? Scene => null;
        public Subject<Unit> Acknowledged { get; } = new();

        /// <summary>
        /// Written without a clock reading, unlike the entry of TryOpenBattleReward, so the list
        /// tells which of the two was called.
        /// </summary>
        public void OpenFightReward() => Calls.Add("rewards");

        /// <summary>
        /// The subject emits nothing by itself; a test decides through Acknowledged when the player
        /// has read the error.
        /// </summary>
        public IObservable<Unit> CreateNotify(string error)
        {
            Calls.Add(error);
            return Acknowledged;
        }

        public IModule Create(ModuleName name, object? args) => throw new NotSupportedException();

        public IReadOnlyList<QualityPreset> GetPresets() => [];

        public void SetCorePreset(QualityPreset preset) { }

        public void SetCoreMode() { }

        public void SetMetaMode() => Calls.Add("quality");

        public void RestartConnection(string reason, bool withTimeout) => Calls.Add($"{Clock()} reconnect");

        public void Load(MetaSceneLoader.Data data) => Calls.Add($"{Clock()} menus");

        /// <summary>
        /// Promises a reward and never reports that its window was closed, so whatever waits for
        /// the closing does not go on.
        /// </summary>
        public IObservable<FightTRewardCloseType> TryOpenBattleReward(out bool hasReward)
        {
            Calls.Add($"{Clock()} rewards");
            hasReward = true;
            return Observable.Never<FightTRewardCloseType>();
        }
    }
}
