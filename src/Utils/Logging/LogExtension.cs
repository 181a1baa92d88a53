/*
 * Puts the world's name in brackets before the message and hands it to the engine log, whose full
 * name is needed because plain Log means the method inside this class.
 */
using Engine.Entities;
using Engine.Hosting;

namespace Pexa.Utils.Logging;

/// <summary>Logs messages with the name of their world, to tell those of server, client and local worlds
/// apart.</summary>
public static class LogExtension
{
    public static void Log(this World world, string message) => Engine.Hosting.Log.Info(Tagged(world, message));

    /// <summary>
    /// Logs at info level, just as Log does.
    /// </summary>
    public static void Verbose(this World world, string message) => Engine.Hosting.Log.Info(Tagged(world, message));

    public static void Warning(this World world, string message) => Engine.Hosting.Log.Warning(Tagged(world, message));

    public static void Error(this World world, string message) => Engine.Hosting.Log.Error(Tagged(world, message));

    /// <summary>
    /// The colour covers the world name too and is inserted as given.
    /// </summary>
    public static void CLog(this World world, string message, string color) =>
        Engine.Hosting.Log.Info($"<color={color}>{Tagged(world, message)}</color>");

    public static void CLogRed(this World world, string message) => world.CLog(message, "red");

    static string Tagged(World world, string message) => $"[{world.Name}] {message}";
}
