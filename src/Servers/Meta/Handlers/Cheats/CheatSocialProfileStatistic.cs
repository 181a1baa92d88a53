using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatSocialProfileStatistic : CheatHandler<CheatSocialProfileStatsRequest>
{
    protected override IMessage? Handle(MetaCall call, CheatSocialProfileStatsRequest request)
    {
        call.Notes.Statistics = request.Statistic ?? new SocialProfileStatistic();
        return null;
    }
}
