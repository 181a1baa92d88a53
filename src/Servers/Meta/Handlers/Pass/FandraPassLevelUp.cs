using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class FandraPassLevelUp : MetaHandler<FandraPassLevelUpRequest>
{
    protected override IMessage? Handle(MetaCall call, FandraPassLevelUpRequest request)
    {
        var season = call.Player.FandraPassSeason;
        MetaError.Unless(
            request.NewLevel > season.Level && request.NewLevel <= Seasons.MaxLevel(call),
            RequestErrorCode.FandraPassInvalidLevel
        );
        Wallet.Pay(
            call.Player,
            call.Rules.Call<Price>("getFandraPassLevelsCost", request.NewLevel - season.Level),
            request.Price
        );
        var costs = Seasons.Costs(call);
        season.Points += costs[request.NewLevel] - costs.GetValueOrDefault(season.Level);
        season.Level = request.NewLevel;
        return null;
    }
}
