/*
 * Tests how sign-in and latency measurement use the engine's hosted services. The nested Host
 * plays the authentication service, the latency service and the source of the player id at once,
 * and writes what it is asked to do into Calls. Its initialized and signed-in states are read back
 * from that list, so a test steers it by calling it and then compares the list.
 */
using Engine.Hosting;
using Pexa.Matchmaking;
using Pexa.Matchmaking.Hosted;

namespace Pexa.Meta.Tests;

public sealed class HostedServicesTests
{
    readonly Host _host = new();

    public HostedServicesTests() => Log.Quiet = true;

    [Fact]
    public async Task The_player_signs_in_under_a_plain_name_and_again_only_when_the_token_has_expired()
    {
        var options = new AuthenticationOptions(_host, () => " ") { ProfileName = "a.b_c-1" };
        var authentication = new EngineAuthentication(_host, options);
        Assert.Throws<InvalidOperationException>(() => authentication.LocalPlayer);

        await authentication.SignIn();
        await authentication.SignIn();
        _host.IsTokenExpired = true;
        await authentication.SignIn();

        // The blank environment name arrives as nothing, and the profile name a.b_c-1 loses its
        // dot and underscore but keeps the hyphen. The second call adds no entry because the token
        // is still valid; the third signs in again without a second start.
        Assert.Equal(["start <> <abc-1>", "sign in", "sign in"], _host.Calls);
        Assert.Equal("abc-1 (guest)", authentication.LocalPlayer.ToString());
    }

    [Fact]
    public async Task Nothing_is_measured_without_a_list_of_fleets()
    {
        var provider = new QosResultProvider(_host);

        Assert.Empty(await provider.GetQosResult(new(Fleets: null)));
        // A null list is answered without asking the latency service, so a caller that knows no
        // fleets gets an empty result and not an exception.
        Assert.Empty(_host.Calls);
        Assert.Equal(["north"], (await provider.GetQosResult(new(["north"]))).Select(result => result.RegionId));
    }

    sealed class Host : IHostedAuthenticationService, IFleetLatencyService, IPlayerIdProvider
    {
        public List<string> Calls { get; } = [];
        public bool IsInitialized => Calls.Count > 0;
        public bool IsSignedIn => Calls.Contains("sign in");
        public bool IsTokenExpired { get; set; }
        public string PlayerId => "guest";
        /// <summary>
        /// Explicit, because the authentication service has a string property of the same name. The
        /// expected "guest" shows that the hosted id is used for the profile and not this 7.
        /// </summary>
        long IPlayerIdProvider.PlayerId => 7;

        public Task Initialize(string? environmentName, string? profileName) =>
            Note($"start <{environmentName}> <{profileName}>");

        public Task SignInAnonymously() => Note("sign in");

        public void SignOut() => Calls.Clear();

        public Task<IReadOnlyList<RegionQosResult>> Measure(IReadOnlyList<string> fleets)
        {
            Calls.Add("measure");
            return Task.FromResult<IReadOnlyList<RegionQosResult>>([
                .. fleets.Select(fleet => new RegionQosResult(fleet, 0, 20)),
            ]);
        }

        Task Note(string call)
        {
            Calls.Add(call);
            return Task.CompletedTask;
        }
    }
}
