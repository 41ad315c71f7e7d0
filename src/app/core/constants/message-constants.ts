/**
 * Texts of the group, lifecycle and list pages. "{{length}}" stands for the number of selected
 * items.
 */
export const MessageConstants = {
  SOMETHING_WENT_WRONG: 'Something went wrong. Please try again later.',
  SUCCESS: 'Success!',
  NO_MANAGER: "Selected user doesn't have a manager.",
  GGS_GROUP_NOT_MANAGED: 'Info cannot be viewed as the group is not managed by Group Self Service.',
  CONNECTOR_REQUIRED: 'Please select connector.',
  CONTAINER_REQUIRED: 'Please select container.',
  GROUP_NAME_REQUIRED: 'Please add group name.',
  GROUP_REQUIRED: 'Please select group type.',
  JUSTIFICATION_REQUIRED: 'Please add justification.',
  CREATE_GROUP_ARE_YOU_SURE: 'Submit request to create group?',
  SUCCESSFULLY_CREATED_GROUP: 'Your group creation request has been successful.',
  ONE_HUNDRED_OWNERS_RESTRICTION_MODIFY_GROUP:
    'You cannot have more than 100 owners of a group. Please unselect some users or remove some owners first.',
  MAX_100_OWNERS_RESTRICTION_MULTISELECT_MODIFY_GROUP:
    'Group can only have up to 100 owners. The current owners and owners you are attempting to add exceeds 100.',
  TWO_OWNERS_RESTRICTION_MINIMUM_MODIFY_GROUP:
    'You must have 2 owners minimum. Please unselect some owners first. ',
  OWNERS_RESTRICTION: 'You must have two owners to continue',
  REMOVE_SINGLE_OWNER: 'Are you sure you wish to remove this owner?',
  REMOVE_OWNER_MINIMUM: 'You cannot remove the owner as you need two owners miminum.',
  SET_PRIMARY_OWNER: 'Are you sure you wish to set this owner as the primary owner?',
  CANNOT_REMOVE_PRIMARY_OWNER:
    'You cannot remove the primary owner. Please select a new primary owner and try again.',
  ADD_MEMBERSHIP: 'Are you sure you wish to add {{length}} group membership to this group?',
  ADD_MEMBERSHIPS: 'Are you sure you wish to add {{length}} group memberships to this group?',
  REMOVE_MEMBERSHIP: 'Are you sure you wish to remove {{length}} group membership from this group?',
  REMOVE_MEMBERSHIPS:
    'Are you sure you wish to remove {{length}} groups memberships from this group?',
  DATE_TO_GREAT_THAN_FROM: 'The start date cannot be a greater date than the end date entered.',
  RETURN_CODE: 0,
  HTTP_CODE_SUCCESS: 200,
  COMMENT_REQUIRED_ERROR: 'Comment required.',
  YOU_CAN_NOT_SELECT_PAST_DATE: 'You can not select the past date and time.',
  YOU_HAVE_NO_ACCESS: 'You do not have access for this module.',
  MAX_TWO_OWNERS_RESTRICTION:
    'Max two people can be added as owners. If you want to add this user as an owner then please first remove other user as from the Active Owners.',
  MAX_TWO_OWNERS_RESTRICTION_MODIFY_GROUP:
    'Group can only have two owners. See "Active Owners" button to remove a user.',
  MAX_TWO_OWNERS_RESTRICTION_MULTISELECT_MODIFY_GROUP:
    'Group can only have two owners. The current owners and owners you are attempting to add exceeds two.',
  TWO_OWNERS_RESTRICTION_MODIFY_GROUP: 'You must have at least two owners to continue.',
  OWNERS_REQUIRED: 'Please add owners.',
  SUCCESSFULLY_UPDATED_GROUP: 'Your group update has been successful.',
  MIN_TWO_OWNERS_REQUIRED: 'Please add two owners.',
  LOGOUT_AND_BACKIN: 'Your session has expired. Please log out and log back in to continue.',
  ARE_YOU_SURE: 'Are you sure you wish to leave this page? All your changes made will be lost.',
  DO_YOU_WISH_TO_SAVE:
    'Do you wish to save your changes? All your changes made will be lost once you leave.',
  APP_NOT_ON_PHONE:
    'There was an error opening up the app that you have selected. Please ensure you have the app installed and try again later.',
  REMOVE_MEMBER: 'Are you sure you wish to remove {{length}} member from this group?',
  REMOVE_MEMBERS: 'Are you sure you wish to remove {{length}} members from this group?',
  ADD_MEMBER: 'Are you sure you wish to add {{length}} user as a member of this group?',
  ADD_MEMBERS: 'Are you sure you wish to add {{length}} users as members of this group?',
  ADD_OWNER: 'Are you sure you wish to add {{length}} user as an owner of this group?',
  ADD_OWNERS: 'Are you sure you wish to add {{length}} users as owners of this group?',
  REMOVE_OWNER: 'Are you sure you wish to remove {{length}} owner of this group?',
  REMOVE_OWNERS: 'Are you sure you wish to remove {{length}} owners of this group?',
  REMOVE_OWNER_SET_PRIMARY:
    'Are you sure you wish to set a new primary user and remove {{length}} owner of this group?',
  REMOVE_OWNERS_SET_PRIMARY:
    'Are you sure you wish to set a new primary user and remove {{length}} owners of this group?',
  EDIT_OWNERS_SET_PRIMARY: 'Are you sure you wish to set the new primary owner of this group?',
  CANNOT_SET_PRIMARY_OWNER:
    'You cannot set this user as the primary owner as you have selected the user to be removed.',
  DATE_TIME_CANNOT_BE_NULL:
    'Start date and end date cannot be null. Please enter a value for both.',
} as const;
