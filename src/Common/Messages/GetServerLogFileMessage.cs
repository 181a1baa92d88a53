/*
 * Immutable message, compared by value, that identifies one server's log file.
 */
namespace Pexa.Messages;

public readonly record struct GetServerLogFileMessage(string Env, string LogFile, long ServerId);
