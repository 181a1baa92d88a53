/*
 * Supplies the server settings that the balancer request takes its address from. The production
 * provider reads them from the game's content, and the debug provider wraps another provider and
 * can select a different entry. The selection lives in a file that is read only in the
 * constructor, so a change takes effect after a restart.
 */
using Engine.Content;

namespace Pexa.Meta.Network;

public interface IServerSettingsProvider
{
    ServerSettings Settings { get; }
}

/// <summary>Reads the list of servers that came with the game.</summary>
public sealed class ProductionServerSettingsProvider : IServerSettingsProvider
{
    public ProductionServerSettingsProvider(ContentFolder content, SessionOptions options)
    {
        Settings = new AuthoredJson().Read<ServerSettings>(content, "menus/servers.json");
        // Replaces the address of the preselected balancer only; the other entries keep theirs.
        if (options.ServerUrl != null)
            Settings.Servers[Settings.Balancer] = options.ServerUrl;
    }

    public ServerSettings Settings { get; }
}

/// <summary>Lets a tester choose another server from the list.</summary>
public sealed class DebugServerSettingsProvider : IServerSettingsProvider
{
    readonly IGameRestarter _gameRestarter;

    public DebugServerSettingsProvider(IServerSettingsProvider baseProvider, IGameRestarter gameRestarter)
    {
        _gameRestarter = gameRestarter;
        // This is the same object that the base provider holds, so selecting another balancer
        // below changes it there too.
        Settings = baseProvider.Settings;
        if (!OverrideBalancerHelper.TryGetOverrideBalancer(out var balancer))
            return;
        // Only a name from the list is applied. With an unknown one, HasOverride stays false and
        // the preselected balancer remains.
        HasOverride = Settings.Servers.ContainsKey(balancer);
        if (HasOverride)
            Settings.Balancer = balancer;
        else
            Log.Error(
                $"{OverrideBalancerHelper.GetOverridePath()} names the server '{balancer}', which the game doesn't know."
            );
    }

    public ServerSettings Settings { get; }
    public bool HasOverride { get; }

    public void OverrideBalancer(string balancer)
    {
        // The file must be written before the restart, because the next start reads it.
        SafeFile.Write(OverrideBalancerHelper.GetOverridePath(), balancer);
        _gameRestarter.Restart("Override balancer");
    }

    /// <summary>
    /// Doesn't restart the game, so the current selection lasts until the next start.
    /// </summary>
    public void Clean() => File.Delete(OverrideBalancerHelper.GetOverridePath());
}
