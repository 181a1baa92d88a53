using System.Reactive.Linq;
using Engine.Scenes;
using Pexa.Client.UI.BattleUI;
using Pexa.Meta.Network;
using Pexa.Meta.PresentationModels;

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
        outside.Clock = () => (int)Math.Round(session.Host.Time.Elapsed - start);

        result.OpenFightReward();
        Assert.True(session.Get<IPreloaderProvider>().IsPreloaderShown);
        for (var i = 0; i < 400; i++)
            session.Host.RunFrame(0.1f);

        Assert.Equal(["5 reconnect", "20 reconnect", "20 menus"], outside.Calls);
    }

    sealed class Outside : IConnectionRestarter, ISceneLoader<MetaSceneLoader.Data>, IFightRewardNavigator
    {
        public List<string> Calls { get; } = [];
        public Func<int> Clock { get; set; } = () => 0;
        public LoadedScene? Scene => null;

        public void RestartConnection(string reason, bool withTimeout) => Calls.Add($"{Clock()} reconnect");

        public void Load(MetaSceneLoader.Data data) => Calls.Add($"{Clock()} menus");

        public IObservable<FightTRewardCloseType> TryOpenBattleReward(out bool hasReward)
        {
            Calls.Add($"{Clock()} rewards");
            hasReward = true;
            return Observable.Never<FightTRewardCloseType>();
        }
    }
}
