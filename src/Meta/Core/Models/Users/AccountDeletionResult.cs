/*
 * Tells whether an account can be deleted, and the delay in days.
 */
namespace Pexa.Meta.Models.Account;

public sealed record AccountDeletionResult(bool IsDeletionAvailable, int DeletionDelayInDays);
