/*
 * Shows a console page of network, build and player details that is refreshed each second. Execute
 * has the container make the page, and hands it the country code and player id. The base class
 * then calls UpdateView, which replaces the page's nodes.
 */
using Kestro.ConfigVersioning;
using Kestro.Libs.Platform;
using Kestro.Networking;
using Pexa.Meta.Configs;
using Pexa.Meta.Network;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("System/General Info")]
public sealed class GeneralInfoCheat(ConsoleManager console, IReadOnlyStateContainer<Player> player, Container services)
    : PrintingCommand
{
    /// <summary>
    /// The country code and player id are read once here, so an open page keeps them while values
    /// such as the ping are read again. Without a console nothing is made.
    /// </summary>
    public override void Execute() =>
        console.Console?.PushSubView(
            services.Make<NetworkInfoViewBuilder>(player.State.GetCountryCode(), player.State.PlayerId)
        );

    public sealed class NetworkInfoViewBuilder(
        IPingManager ping,
        IServerTimeProvider serverTime,
        IAppSettings<ConfigVersion> configVersion,
        IReadonlyWorldContainer world,
        IGuidContainer guid,
        SessionOptions options,
        string countryCode,
        long playerId
    ) : UpdatedViewBuilder("General Info", TimeSpan.FromSeconds(1))
    {
        readonly Version _osVersion = SystemInfoUtils.GetOSVersion();

        protected override void UpdateView()
        {
            // Read once, so that the date and the time come from the same moment.
            var now = serverTime.getCurrentServerDateTime();
            string[] lines =
            [
                $"Ping: {ping.getPing()}",
                $"Current server time: {now:D} {now:T}",
                $"PlayerID: {playerId}",
                $"Guid: {Fingerprint.Of(guid.Guid)}",
                $"Shard: {world.World}",
                $"ConfigVersion: {configVersion.Settings.Full}",
                $"BranchName: {VersionManager.BranchName}",
                $"BuildNumber: {VersionManager.BuildNumber}",
                $"Dev build: {options.IsDevelopment}",
                $"OS Version: {_osVersion}",
                $"Country code: {countryCode}",
            ];
            // Each update adds the heading and eleven lines again, so without this the page would
            // grow by twelve nodes a second.
            Nodes.Clear();
            Nodes.Add(new CategoryNode("Network info", "command"));
            Nodes.AddRange(lines.Select(line => new TextNode(line)));
        }
    }
}
